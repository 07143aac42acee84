import { useEffect, useLayoutEffect } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { editDraft, isSavedByItself, type FileDraft, type LoadedFile } from "./FileDraft.ts"
import type { FileDrafts, SaveOperation } from "./FileDrafts.ts"
import { useDraftStore, useFileDraft } from "./useFileDraft.ts"

/** A pause in the typing. */
const AUTOSAVE_DELAY_MS = 1000

export interface FileDraftEditorOptions {
  readonly drafts: FileDrafts
  readonly draftKey: string
  /** As it is on the disk now; null when it is gone. */
  readonly file: LoadedFile | null
  /** False while nobody tells the editor of changes, as when it is hidden. */
  readonly isCurrent?: boolean
  readonly operation: SaveOperation
  /** An edit has begun a draft. */
  readonly onFirstEdit?: (() => void) | undefined
}

export interface FileDraftEditor {
  readonly draft: FileDraft | undefined
  /**
   * Gets the whole text after each edit. `edited`: the file's text that the edit went into, from an editor that
   * tells a moment later. By then the file may be another one.
   */
  readonly change: (text: string, edited?: string) => void
  readonly autosave: (key: string, operation: SaveOperation, isConflictShown: boolean) => void
  /** The user wants it: also the retry, and the way out of a pause. */
  readonly save: () => void
  /** Saves at once what would be saved in a moment. */
  readonly flush: () => void
  /** Saves over the version that is on the disk now, and over no later one. */
  readonly overwrite: () => void
  /** Makes the file anew that is gone. */
  readonly restore: () => void
  /** Lets go of the edits. The returned function brings them back, unless there are others by then. */
  readonly discard: () => () => boolean
  readonly isSaving: boolean
  /** The file is another one than that which was edited. */
  readonly isConflictShown: boolean
}

/** Keeps what is typed in a draft, and saves it by itself. For one file: another one has another editor. */
export function useFileDraftEditor({
  drafts,
  draftKey,
  file,
  isCurrent = true,
  operation,
  onFirstEdit
}: FileDraftEditorOptions): FileDraftEditor {
  const draft = useFileDraft(drafts, draftKey)
  const isSaving = useDraftStore(drafts, draftKey, drafts.isSaving)
  const isOutdated = useDraftStore(
    drafts,
    draftKey,
    (key) => file !== null && drafts.isOutdated(key, file.digest)
  )
  const isConflictShown =
    draft !== undefined &&
    !draft.saved &&
    !isSaving &&
    (draft.conflictDigest !== undefined || (!isOutdated && file?.digest !== draft.baseDigest))

  const autosave = useSivoStableCallback(
    (key: string, save: SaveOperation, isConflictShown: boolean) => {
      if (isSavedByItself(drafts.get(key), isConflictShown)) void drafts.save(key, save)
    }
  )
  const flush = useSivoStableCallback(() => autosave(draftKey, operation, isConflictShown))

  const waitingDraft = !isSaving && isSavedByItself(draft, isConflictShown) ? draft : null
  useEffect(() => {
    if (!waitingDraft) return undefined
    const timer = setTimeout(flush, AUTOSAVE_DELAY_MS)
    return () => clearTimeout(timer)
  }, [waitingDraft, flush])
  useEffect(() => flush, [flush])

  const isBehind = isCurrent && isOutdated
  // Before any editor lets go of the draft below.
  useLayoutEffect(
    () => (isBehind ? drafts.waitForEditor(draftKey) : undefined),
    [isBehind, drafts, draftKey]
  )
  const isWaiting = useDraftStore(drafts, draftKey, drafts.isWaiting)
  const isKnown = file !== null && isCurrent && !isOutdated && !isWaiting
  // The disk holds what the draft says, whoever has written it.
  const isSettled =
    isKnown &&
    draft !== undefined &&
    !isSaving &&
    (draft.saved === true || draft.text === file.text)
  const isSeen = isKnown && file.digest === draft?.baseDigest
  useEffect(() => {
    if (drafts.isWaiting(draftKey)) return
    if (isSettled) drafts.clear(draftKey)
    if (isSettled || isSeen) drafts.forgetReplaced(draftKey)
  }, [isSettled, isSeen, drafts, draftKey])

  return {
    draft,
    change(text, edited) {
      const before = drafts.get(draftKey)
      const loaded = file ?? { text: "", digest: "" }
      const isOfOther = !before && edited !== undefined && edited !== loaded.text
      const base = isOfOther ? { ...loaded, digest: "" } : loaded
      const next = editDraft(before, base, text, drafts.isSaving(draftKey))
      if (next) drafts.set(draftKey, next)
      else drafts.clear(draftKey)
      if (next && !before) onFirstEdit?.()
    },
    autosave,
    save() {
      const now = drafts.get(draftKey)
      if (!now || isConflictShown || drafts.isSaving(draftKey)) return
      const { paused: _paused, failed: _failed, ...wanted } = now
      drafts.set(draftKey, wanted)
      void drafts.save(draftKey, operation)
    },
    flush,
    overwrite() {
      const now = drafts.get(draftKey)
      if (!now || !file || drafts.isSaving(draftKey)) return
      const { conflictDigest, paused: _paused, failed: _failed, ...wanted } = now
      // The save may know of the other version before it is told here.
      const isTold = file.digest !== now.baseDigest
      drafts.set(draftKey, {
        ...wanted,
        baseDigest: isTold ? file.digest : (conflictDigest ?? file.digest)
      })
      void drafts.save(draftKey, operation)
    },
    restore() {
      const now = drafts.get(draftKey)
      if (!now || drafts.isSaving(draftKey)) return
      const { conflictDigest: _conflict, paused: _paused, failed: _failed, ...wanted } = now
      drafts.set(draftKey, wanted)
      void drafts.save(draftKey, (text) => operation(text, null))
    },
    discard() {
      const dropped = drafts.get(draftKey)
      drafts.clear(draftKey)
      return () => {
        if (!dropped || drafts.get(draftKey)) return false
        drafts.set(draftKey, dropped)
        return true
      }
    },
    isSaving,
    isConflictShown
  }
}
