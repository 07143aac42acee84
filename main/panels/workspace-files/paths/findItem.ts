import { basename, dirname, join } from "node:path"
import { FilesError } from "#shared/desktop/modules/index.ts"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { findRealPath } from "../../../desktop/local-files/index.ts"
import { toFilesError } from "./toFilesError.ts"

export interface WorkspaceItem {
  /** The workspace's folder, without links in its path. */
  readonly root: string
  readonly path: string
}

/** What a path of a page names, without links. It fails for all that is not in the workspace. */
export async function findItem(folder: string, path: string): Promise<WorkspaceItem> {
  checkPath(path)
  const root = await findRealPath(folder)
  return { root, path: await findInside(root, join(root, path)) }
}

/** The same, but for a link the link itself, wherever it leads. */
export async function findItemItself(folder: string, path: string): Promise<WorkspaceItem> {
  checkPath(path)
  const { root, path: parent } = await findItem(folder, dirname(path))
  return { root, path: join(parent, basename(path)) }
}

/** The same for a file that may be gone, and its folders with it: where it would lie. */
export async function findPlace(folder: string, path: string): Promise<string> {
  try {
    return (await findItem(folder, path)).path
  } catch (error) {
    if (path === "." || toFilesError(error).code !== "not_found") throw error
    return join(await findPlace(folder, dirname(path)), basename(path))
  }
}

async function findInside(root: string, path: string): Promise<string> {
  const real = await findRealPath(path).catch(async (error: unknown) => {
    // Nobody learns what is missing elsewhere.
    if (path !== root) await findInside(root, dirname(path))
    throw error
  })
  if (isInsideFolder(root, real)) return real
  throw new FilesError({ code: "outside_workspace" })
}

/** On Windows, a colon begins a drive or a stream of a file, and each slash parts names. */
const FORBIDDEN = process.platform === "win32" ? /[\0\\:]/ : /\0/

function checkPath(path: string): void {
  const isSound =
    path === "." ||
    (!FORBIDDEN.test(path) &&
      path.split("/").every((name) => name !== "" && name !== "." && name !== ".."))
  if (!isSound) throw new FilesError({ code: "invalid_path" })
}
