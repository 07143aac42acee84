/**
 * Decides whether the sidebar is collapsed: `auto` collapses it for zero or one file and shows it
 * from two on, `toggleable` follows the user's choice, and `closed` and `open` are fixed.
 */
export type FileTreeVisibility = "auto" | "closed" | "open" | "toggleable"

export interface SidebarCollapseInput {
  readonly fileCount: number
  readonly fileTreeVisibility: FileTreeVisibility
  /** What the user has last chosen, where there is a choice. */
  readonly toggleableCollapsedState: boolean
}

export function getResolvedIsSidebarCollapsed({
  fileCount,
  fileTreeVisibility,
  toggleableCollapsedState
}: SidebarCollapseInput): boolean {
  if (fileTreeVisibility === "auto") return fileCount <= 1
  if (fileTreeVisibility === "toggleable") return toggleableCollapsedState
  return fileTreeVisibility === "closed"
}
