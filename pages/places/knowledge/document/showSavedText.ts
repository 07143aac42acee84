import { toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { SavedText } from "../../../service/text-drafts/index.ts"
import { knowledgeReaderNodeRead } from "../reads.ts"

/** Puts a text that the service has just taken into the page's copies. */
export function showSavedText(path: string, text: SavedText): void {
  const { queryKey } = knowledgeReaderNodeRead(procedureUtils, toKnowledgeRoutePath(path))
  // An answer that is on its way tells how things were before.
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, (node) =>
    node && "document" in node ? { ...node, document: { ...node.document, ...text } } : node
  )
  void queryClient.invalidateQueries({
    queryKey: procedureUtils.knowledgeBase.listVersions.queryKey({ path })
  })
}
