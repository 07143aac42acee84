/** The folders above a path with slashes, from the outermost on. */
export function foldersAbove(path: string): readonly string[] {
  const names = path.split("/").slice(0, -1)
  return names.map((_, index) => names.slice(0, index + 1).join("/"))
}
