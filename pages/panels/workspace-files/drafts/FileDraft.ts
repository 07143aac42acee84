import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"

/** What somebody has made of a file and the disk may not have. */
export interface FileDraft {
  readonly text: string
  /** Of the file that the edits started from. */
  readonly baseDigest: string
  /** The file holds this text now. */
  readonly saved?: true
  /** The last save failed. The next edit tries again. */
  readonly failed?: true
  /** Of the file that a save met in place of the edited one; null when it is gone. */
  readonly conflictDigest?: string | null
  /** Nothing saves it but the user. */
  readonly paused?: true
}

export interface LoadedFile {
  readonly text: string
  readonly digest: string
}

/** The draft after an edit. Null when the editor shows what the file holds again. */
export function editDraft(
  draft: FileDraft | undefined,
  file: LoadedFile,
  text: string,
  isSaving: boolean
): FileDraft | null {
  const baseDigest = draft?.baseDigest ?? file.digest
  const isBack =
    file.digest === baseDigest && withoutByteOrderMark(text) === withoutByteOrderMark(file.text)
  if (isBack && !isSaving) return null
  const { saved: _saved, failed: _failed, ...kept } = draft ?? {}
  return { ...kept, text, baseDigest }
}

/** Whether a draft saves itself. */
export const isSavedByItself = (draft: FileDraft | undefined, isConflictShown: boolean): boolean =>
  draft !== undefined &&
  !draft.saved &&
  !draft.failed &&
  draft.conflictDigest === undefined &&
  !draft.paused &&
  !isConflictShown

export type SaveOutcome =
  | { readonly type: "saved"; readonly digest: string }
  | { readonly type: "conflict"; readonly digest: string | null }
  | { readonly type: "failed" }

/** The draft after a save of `savedText`. What was typed meanwhile goes on from what the file holds now. */
export function settleDraft(
  { saved: _saved, failed: _failed, conflictDigest: _conflict, ...draft }: FileDraft,
  savedText: string,
  outcome: SaveOutcome
): FileDraft {
  if (outcome.type === "failed") return { ...draft, failed: true }
  if (outcome.type === "conflict") return { ...draft, conflictDigest: outcome.digest }
  const settled = { ...draft, baseDigest: outcome.digest }
  return draft.text === savedText ? { ...settled, saved: true } : settled
}
