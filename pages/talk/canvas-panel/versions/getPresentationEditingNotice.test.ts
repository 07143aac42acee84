/*
 * Checks which notice a deck gets when one or more things stand in the way of editing.
 */
import { expect, it } from "vitest"
import { getPresentationEditingNotice } from "./getPresentationEditingNotice.ts"

/**
 * Nothing in the way, so a row needs to name only its obstacles.
 */
const editable = {
  isChatReadOnly: false,
  isEditingEnabled: true,
  isEditorFailed: false,
  isEditorReadOnly: false,
  isGenerating: false,
  isReadOnlyOutput: false,
  isTooLargeToEdit: false
}

// From the third row on, two obstacles are set at once to pin down which wins: a failed editor
// silences even "view-only", and a read-only editor silences "agent-working".
it.each([
  { when: {}, notice: null },
  { when: { isGenerating: true }, notice: "agent-working" },
  { when: { isEditorReadOnly: true, isGenerating: true }, notice: null },
  { when: { isTooLargeToEdit: true, isEditorReadOnly: true }, notice: "too-large" },
  { when: { isEditingEnabled: false, isTooLargeToEdit: true }, notice: "editing-unavailable" },
  { when: { isReadOnlyOutput: true, isEditingEnabled: false }, notice: "read-only-output" },
  { when: { isChatReadOnly: true, isReadOnlyOutput: true }, notice: "view-only" },
  { when: { isEditorFailed: true, isChatReadOnly: true }, notice: null }
])("says why a deck can't be changed: $notice", ({ when, notice }) => {
  expect(getPresentationEditingNotice({ ...editable, ...when })).toBe(notice)
})
