/** The folder that all files lie in, with a separator at its end; empty for a single file. */
export function getFileDiffBasePath(paths: readonly string[]): string {
  const [first = "", ...others] = paths
  if (first === "" || others.length === 0) return ""
  const separator = /[/\\]/.exec(first)?.[0] ?? "/"
  const foldersOf = (path: string) => path.split(separator).slice(0, -1)
  let common = foldersOf(first)
  for (const path of others) {
    const folders = foldersOf(path)
    const differing = common.findIndex((folder, index) => folder !== folders[index])
    if (differing >= 0) common = common.slice(0, differing)
  }
  return common.map((folder) => folder + separator).join("")
}
