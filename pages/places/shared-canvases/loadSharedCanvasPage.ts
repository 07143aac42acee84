/*
 * Prepares the route of a share: it turns away ids of the wrong form, loads the share into the
 * query cache and then checks whether the read was refused.
 */
import { notFound } from "@tanstack/react-router"
import { sharedCanvasRead } from "../../documents/canvas-data/index.ts"
import {
  loadRouteReads,
  throwIfRouteReadRefused,
  type AppRouteContext
} from "../../service/routes/index.ts"

const shareIdPattern = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i

export interface SharedCanvasRoute {
  readonly context: Pick<AppRouteContext, "queryClient" | "procedureUtils">
  readonly params: { readonly shareId: string }
}

export async function loadSharedCanvasPage({
  context: { queryClient, procedureUtils },
  params: { shareId }
}: SharedCanvasRoute): Promise<void> {
  // Comes before the read, so that an id such as "../chats" sends no request.
  if (!shareIdPattern.test(shareId)) throw notFound()
  const share = sharedCanvasRead(procedureUtils, shareId)
  await loadRouteReads({ required: [queryClient.ensureQueryData(share)] })
  // Needs the finished load above, as it looks up the read by its key.
  throwIfRouteReadRefused(queryClient, share.queryKey)
}
