/*
 * Gives a function that turns a link's target into a route and goes there, keeping the hash.
 */
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { getKnowledgeHref, toKnowledgeRoutePath } from "../../../parts/knowledge/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import type { KnowledgeLink } from "../../../talk/knowledge/index.ts"

/** Leads to the page of the document that a link names. */
export function useOpenKnowledgeLink(): (link: KnowledgeLink) => void {
  const { push } = useAppNavigationActions()
  // KnowledgeDiffText has this function among the dependencies of its memo, so a new one at each
  // render would defeat it.
  return useSivoStableCallback(({ target, hash }) =>
    push(getKnowledgeHref(toKnowledgeRoutePath(target.path), hash))
  )
}
