import { isAbsolute, relative } from "node:path"

/** Neither path may have links in it. */
export function isOutside(root: string, path: string): boolean {
  const way = relative(root, path)
  // On Windows, the way to another drive is absolute.
  return isAbsolute(way) || /^\.\.(?:[\\/]|$)/.test(way)
}
