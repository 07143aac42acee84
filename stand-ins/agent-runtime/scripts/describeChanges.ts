/** Of what `git status --short` has printed. */
export function describeChanges(status = ""): string {
  const { length } = status.trim().split("\n").filter(Boolean)
  if (length === 0) return "Nothing has changed since the last commit."
  return `${length === 1 ? "One file has" : `${length} files have`} changed since the last commit.`
}
