import { isAbsolute, relative } from "node:path"

/** Whether a path is the folder itself or lies somewhere in it. Both are absolute. */
export function isWithin(folder: string, path: string): boolean {
  const way = relative(folder, path)
  return way !== ".." && !way.startsWith("../") && !isAbsolute(way)
}

export const findRoot = (roots: readonly string[], path: string): string | undefined =>
  roots.find((root) => isWithin(root, path))
