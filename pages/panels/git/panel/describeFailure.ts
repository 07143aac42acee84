/** The text for a `GitError`, or for whatever else kept the changes from coming. */
export function describeFailure(error: unknown): string {
  const { code } = Object(error) as { readonly code?: unknown }
  if (code === "git_not_found") return "git_missing"
  return code === "workspace_unavailable" ? "no_folder" : "changes_failed"
}
