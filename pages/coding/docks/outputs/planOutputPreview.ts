/** A tab with the group that it stands in. */
export interface PlacedTab {
  readonly tabId: string
  readonly groupId: string
}

export interface PreviewTabs {
  /** What the user has just opened. Null when that opened no tab. */
  readonly opened: PlacedTab | null
  /** The list of outputs. */
  readonly output: PlacedTab | null
  /** What was opened from the list before. */
  readonly preview: PlacedTab | null
}

/** How the list and what was opened last come to stand side by side. */
export type PreviewPlan =
  | { readonly type: "keep" }
  | {
      readonly type: "replace"
      readonly previewTabId: string
      readonly closeTabId: string
      /** Null when it stands there already. */
      readonly moveToGroupId: string | null
    }
  | { readonly type: "split"; readonly previewTabId: string; readonly outputGroupId: string }
  | { readonly type: "open-output"; readonly previewTabId: string; readonly previewGroupId: string }

export function planOutputPreview({ opened, output, preview }: PreviewTabs): PreviewPlan {
  if (!opened || opened.tabId === output?.tabId || opened.tabId === preview?.tabId) {
    return { type: "keep" }
  }
  const previewTabId = opened.tabId
  if (preview) {
    const moveToGroupId = preview.groupId === opened.groupId ? null : preview.groupId
    return { type: "replace", previewTabId, closeTabId: preview.tabId, moveToGroupId }
  }
  if (output) return { type: "split", previewTabId, outputGroupId: output.groupId }
  return { type: "open-output", previewTabId, previewGroupId: opened.groupId }
}
