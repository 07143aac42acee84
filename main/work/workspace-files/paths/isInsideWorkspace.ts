import { isAbsolute, relative, sep } from "node:path"

/** The workspace itself counts, too. Neither path may have links in it. */
export function isInsideWorkspace(root: string, path: string): boolean {
  const way = relative(root, path)
  return way !== ".." && !way.startsWith(`..${sep}`) && !isAbsolute(way)
}

/** A path below the workspace as pages know it. */
export const workspacePathOf = (root: string, path: string): string =>
  relative(root, path).replaceAll(sep, "/")
