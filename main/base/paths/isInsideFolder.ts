import { isAbsolute, relative, sep } from "node:path"

/** The folder itself counts, too. Neither path may have links in it. */
export function isInsideFolder(folder: string, path: string): boolean {
  const way = relative(folder, path)
  // On Windows, the way to another drive is absolute.
  return way !== ".." && !way.startsWith(`..${sep}`) && !isAbsolute(way)
}
