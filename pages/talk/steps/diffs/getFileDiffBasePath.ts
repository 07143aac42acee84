/** The folder that all files lie in, with a separator at its end; empty for a single file. */
export function getFileDiffBasePath(paths: readonly string[]): string {
  const [first = "", ...others] = paths
  if (first === "" || others.length === 0) return ""
  const separator = /[/\\]/.exec(first)?.[0] ?? "/"
  const segments = first.split(separator)
  // The last one is the file itself, also where all paths are the same.
  let common = segments.length - 1
  for (const path of others) {
    const other = path.split(separator).slice(0, -1)
    const differing = segments.findIndex((segment, index) => segment !== other[index])
    common = Math.min(common, differing)
  }
  return common === 0 ? "" : segments.slice(0, common).join(separator) + separator
}
