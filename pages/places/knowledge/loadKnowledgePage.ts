/*
 * Fills the query cache for the knowledge page: first the access, then, if that is enabled and the
 * address can be read, the node and chat features as required reads and the list of entries as a
 * deferred one.
 */
import { loadRouteReads, type AppRouteContext } from "../../service/routes/index.ts"
import { enabledChatFeaturesRead } from "../../talk/chat-data/index.ts"
import { parseKnowledgeReaderRoute } from "./parseKnowledgeReaderRoute.ts"
import { knowledgeReaderNodeRead, knowledgeRouteAccessRead } from "./reads.ts"

export async function loadKnowledgePage(
  { queryClient, procedureUtils }: AppRouteContext,
  location: { readonly pathname: string }
): Promise<void> {
  // Without an answer the page says so itself.
  const access = await queryClient
    .ensureQueryData(knowledgeRouteAccessRead(procedureUtils))
    .catch(() => null)
  if (access?.type !== "enabled") return
  // "/knowledge/a%20b" gives ["a b"]. The page itself gives an empty list, which still loads its
  // node; only null ends here.
  const path = parseKnowledgeReaderRoute(location.pathname)
  if (path === null) return
  await loadRouteReads({
    required: [
      queryClient.ensureQueryData(knowledgeReaderNodeRead(procedureUtils, path)),
      queryClient.ensureQueryData(enabledChatFeaturesRead(procedureUtils))
    ],
    deferred: [
      queryClient.prefetchQuery(procedureUtils.knowledgeBase.listReaderEntries.queryOptions())
    ]
  })
}
