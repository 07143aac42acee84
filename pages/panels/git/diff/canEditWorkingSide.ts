import type { GitDiff } from "#shared/desktop/modules/index.ts"
import { hasEditableLineEndings } from "../../workspace-files/index.ts"

export type ShownDiff = Extract<GitDiff, { readonly _tag: "Diff" }>

/** Others are links to files, or repositories. */
const FILE_MODES = new Set(["100644", "100755"])

/** Whether the file can be written beside what it was. What was written already stays open for edits. */
export function canEditWorkingSide(
  { change, after }: Pick<ShownDiff, "change" | "after">,
  hasDraft: boolean
): boolean {
  if (!after) return false
  if (hasDraft) return true
  return (
    (change.group === "unstaged" || change.group === "untracked") &&
    change.kind !== "type_changed" &&
    FILE_MODES.has(after.mode) &&
    !after.readOnly &&
    hasEditableLineEndings(after.text)
  )
}
