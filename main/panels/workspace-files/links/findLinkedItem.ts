import {
  pathLocations,
  withFragmentInFileName,
  type FileLines
} from "#shared/desktop/links/index.ts"
import {
  resolveWorkspaceFileUrl,
  type WorkspaceFileLink
} from "../paths/resolveWorkspaceFileUrl.ts"

export type LinkedItem = WorkspaceFileLink & { readonly lines: FileLines | null }

/** The file of the workspace that a link means, and the place in it. Names can end like places. */
export async function findLinkedItem(folder: string, url: URL): Promise<LinkedItem> {
  let missing: LinkedItem | null = null
  for (const location of pathLocations(withFragmentInFileName(url))) {
    const link = { ...(await resolveWorkspaceFileUrl(folder, location.url)), lines: location.lines }
    if (link.type === "open") return link
    if (link.type === "missing") missing = link
  }
  return missing ?? { type: "blocked", lines: null }
}
