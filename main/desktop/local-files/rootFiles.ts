import { realpath } from "node:fs/promises"
import { resolve, sep } from "node:path"
import { isInsideFolder } from "../../base/paths/index.ts"

/** A folder whose files pages may have by its name. */
export interface LocalFileRoot {
  readonly name: string
  readonly path: string
}

/** Where an address leads below one of the roots. What stands there may be a link that leads out. */
export function localFileTarget(
  { pathname }: Pick<URL, "pathname">,
  roots: readonly LocalFileRoot[]
): { readonly filePath: string; readonly root: LocalFileRoot } | null {
  const segments = pathname.split("/").slice(1).map(decodeSegment)
  const [name, ...names] = segments
  if (names.length === 0 || segments.some(isUnsafePathSegment)) return null
  const root = roots.find((known) => known.name === name)
  if (root === undefined) return null
  const filePath = resolve(root.path, ...names)
  return isFileInside(resolve(root.path), filePath) ? { filePath, root } : null
}

/** The real path of the file that an address names, or null. */
export async function rootFilePath(
  url: Pick<URL, "pathname">,
  roots: readonly LocalFileRoot[]
): Promise<string | null> {
  const target = localFileTarget(url, roots)
  if (target === null) return null
  try {
    const [root, file] = await Promise.all([realpath(target.root.path), realpath(target.filePath)])
    return isFileInside(root, file) ? file : null
  } catch {
    return null
  }
}

export const isFileInside = (folder: string, path: string): boolean =>
  path !== folder && isInsideFolder(folder, path)

/** Empty, and so unsafe, when it can't be read. */
function decodeSegment(segment: string): string {
  try {
    return decodeURIComponent(segment)
  } catch {
    return ""
  }
}

/** One that names no entry of its own folder. On Windows a colon leads to a drive, or into a file. */
function isUnsafePathSegment(segment: string): boolean {
  const unsafe = ["/", "\0", ...(sep === "\\" ? ["\\", ":"] : [])]
  return ["", ".", ".."].includes(segment) || unsafe.some((sign) => segment.includes(sign))
}
