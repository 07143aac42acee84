import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** Whether the user may read the organization's knowledge. */
export const knowledgeRouteAccessRead = (procedures: Procedures) =>
  routeRead(procedures.knowledgeBase.access.queryOptions())

/** The folder or document at a path. */
export const knowledgeReaderNodeRead = (procedures: Procedures, path: readonly string[]) =>
  routeRead(procedures.knowledgeBase.readerNode.queryOptions({ path: [...path] }))
