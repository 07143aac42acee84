import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

export const libraryRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.library.get.queryOptions({ id }))

/** The project whose documents the library holds, if it belongs to one. */
export const libraryProjectRead = (procedures: Procedures, id: string) =>
  routeRead(procedures.library.project.queryOptions({ id }))
