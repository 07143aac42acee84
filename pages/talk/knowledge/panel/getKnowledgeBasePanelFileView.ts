/*
 * Brings the two shapes of a reader node into one, so that the panel can draw its header without
 * asking which it has.
 */
import type {
  KnowledgeReaderNode,
  KnowledgeReaderPresentation
} from "#shared/service/knowledgeBase.ts"

export interface KnowledgeBasePanelFileView {
  readonly downloadUrl: string | null
  readonly presentation: KnowledgeReaderPresentation
  readonly routePath: readonly string[]
  readonly targetPath: string
}

/** What the panel says of a file, whether it has a text or not. */
export function getKnowledgeBasePanelFileView(
  node: KnowledgeReaderNode
): KnowledgeBasePanelFileView {
  // The key alone tells the shapes apart. The other shape holds its title and breadcrumbs at the
  // top level, and its description becomes null.
  if ("document" in node) {
    const { downloadUrl, presentation, routePath, target } = node.document
    return { downloadUrl, presentation, routePath, targetPath: target.path }
  }
  const { downloadUrl, breadcrumbs, title, path, absolutePath } = node
  return {
    downloadUrl,
    presentation: { breadcrumbs, title, description: null },
    routePath: path,
    targetPath: absolutePath
  }
}
