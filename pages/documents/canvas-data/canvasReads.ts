import type { CanvasShareTarget } from "#shared/service/canva.ts"
import { routeRead, type AppRouteContext } from "../../service/routes/index.ts"

type Procedures = AppRouteContext["procedureUtils"]

/** All versions of the documents of a chat. */
export const canvasesRead = (procedures: Procedures, chatId: string) =>
  routeRead(procedures.canva.all.queryOptions({ chatId }))

/** Whether and where others can read a document of one's own. */
export const canvasShareRead = (procedures: Procedures, target: CanvasShareTarget) =>
  routeRead(procedures.canva.getSharedByCanvasId.queryOptions(target))

/** A document that a colleague has shared. */
export const sharedCanvasRead = (procedures: Procedures, shareId: string) =>
  routeRead(procedures.canva.getShared.queryOptions({ shareId }))
