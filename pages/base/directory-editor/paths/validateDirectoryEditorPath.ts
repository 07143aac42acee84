/**
 * Checks the text of a path alone, without knowing which files exist. The result holds either the
 * path itself, unchanged, or the first rule it breaks, so the reason depends on the order of the
 * checks. Nothing is corrected on the way: a path with a space at its end is refused, not trimmed.
 */
export type PathCheck<Reason extends string> =
  | { readonly isValid: true; readonly path: string }
  | { readonly isValid: false; readonly reason: Reason }

export type PathRuleReason =
  | "empty"
  | "not-normalized"
  | "absolute"
  | "backslash"
  | "trailing-slash"
  | "empty-segment"
  | "current-directory"
  | "parent-traversal"

/** Whether a path stays in its directory, and can be written in one way only. */
export function validateDirectoryEditorPath(path: string): PathCheck<PathRuleReason> {
  const reason = findBrokenRule(path)
  return reason ? { isValid: false, reason } : { isValid: true, path }
}

function findBrokenRule(path: string): PathRuleReason | null {
  if (path === "") return "empty"
  if (path !== path.trim()) return "not-normalized"
  if (path.startsWith("/")) return "absolute"
  if (path.includes("\\")) return "backslash"
  if (path.endsWith("/")) return "trailing-slash"
  if (path.includes("//")) return "empty-segment"
  // Whole segments are compared, so a name such as `...` is allowed.
  for (const segment of path.split("/")) {
    if (segment === ".") return "current-directory"
    if (segment === "..") return "parent-traversal"
  }
  return null
}
