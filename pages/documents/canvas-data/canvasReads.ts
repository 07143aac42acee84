import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** A document that a colleague has shared. */
export const sharedCanvasRead = (procedures: Procedures, shareId: string) =>
  routeRead(procedures.canva.getShared.queryOptions({ shareId }))
