import { stat } from "node:fs/promises"
import { isAbsolute, relative, sep } from "node:path"
import { fileURLToPath } from "node:url"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { findRealPath } from "../../../desktop/local-files/index.ts"
import { toFilesError } from "./toFilesError.ts"

export type WorkspaceFileLink =
  | { readonly type: "open"; readonly path: string }
  | { readonly type: "missing"; readonly path: string }
  /** It leads out of the workspace, or to something else than a file. */
  | { readonly type: "blocked" }

const blocked = { type: "blocked" } as const

/** The file of the workspace that an address names. */
export async function resolveWorkspaceFileUrl(
  folder: string,
  url: URL
): Promise<WorkspaceFileLink> {
  const path = absolutePathOf(url)
  if (path === null) return blocked
  try {
    const root = await findRealPath(folder)
    const real = await findRealPath(path)
    if (!isInsideFolder(root, real)) return blocked
    if (!(await stat(real)).isFile()) return blocked
    return { type: "open", path: workspacePathOf(root, real) }
  } catch (error) {
    const way = workspacePathOf(folder, path)
    const isMissing = toFilesError(error).code === "not_found" && way !== ""
    return isMissing && isInsideFolder(folder, path) ? { type: "missing", path: way } : blocked
  }
}

/** A path below the workspace as pages know it. */
const workspacePathOf = (root: string, path: string): string =>
  relative(root, path).replaceAll(sep, "/")

function absolutePathOf(url: URL): string | null {
  // A host is another machine, which would learn who asks.
  if (url.protocol !== "file:" || url.host) return null
  try {
    const path = fileURLToPath(url)
    return isAbsolute(path) && !path.includes("\0") ? path : null
  } catch {
    // Its escapes make no path.
    return null
  }
}
