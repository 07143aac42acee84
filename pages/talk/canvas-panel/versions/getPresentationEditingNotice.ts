export type PresentationEditingNotice =
  | "view-only"
  | "read-only-output"
  | "editing-unavailable"
  | "too-large"
  | "agent-working"

export interface PresentationEditing {
  readonly isChatReadOnly: boolean
  readonly isEditingEnabled: boolean
  /** Then that says why. */
  readonly isEditorFailed: boolean
  /** For a reason that is told elsewhere. */
  readonly isEditorReadOnly: boolean
  readonly isGenerating: boolean
  readonly isReadOnlyOutput: boolean
  readonly isTooLargeToEdit: boolean
}

/** Why a deck can't be changed now. Null where it can, or where something else says it. */
export function getPresentationEditingNotice({
  isChatReadOnly,
  isEditingEnabled,
  isEditorFailed,
  isEditorReadOnly,
  isGenerating,
  isReadOnlyOutput,
  isTooLargeToEdit
}: PresentationEditing): PresentationEditingNotice | null {
  if (isEditorFailed) return null
  if (isChatReadOnly) return "view-only"
  if (isReadOnlyOutput) return "read-only-output"
  if (!isEditingEnabled) return "editing-unavailable"
  if (isTooLargeToEdit) return "too-large"
  if (isEditorReadOnly) return null
  return isGenerating ? "agent-working" : null
}
