import { useLayoutEffect, useRef, type RefObject } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  composerDrafts,
  FORM_DEFAULT_VALUES,
  isEmptyDraft,
  readDraft,
  writeDraft,
  type ChatInputHandle,
  type ChatInputRecord,
  type DraftContent
} from "../../../talk/composer/index.ts"
import { getEditedWordsPrefix } from "../draftNames.ts"
import { useRecoveredDrafts } from "./useRecoveredDrafts.ts"

/** A message that the session has already, while its author changes it in the composer. */
export interface EditedMessage {
  /** Names the edit. */
  readonly key: string
  readonly content: Partial<ChatInputRecord>
  /** The change is on its way to the service. */
  readonly isSaving: boolean
}

const { message, files, annotations, transcriptionsMetadata } = FORM_DEFAULT_VALUES
export const emptyContent = { message, files, annotations, transcriptionsMetadata }

interface EditedWordsOptions {
  readonly sessionId: string
  readonly input: RefObject<ChatInputHandle | null>
  readonly edited: EditedMessage | null
}

/**
 * Puts the message into the composer, whose own draft is set aside for as long as it stands there. What is
 * changed in it lies in the draft store: whoever comes back to the session finds it there, and after a kill it
 * is something new to say. Gives what forgets it, for an edit that ends while another session is shown.
 */
export function useEditedWords({
  sessionId,
  input,
  edited
}: EditedWordsOptions): (key: string) => void {
  const account = useSession()?.session
  const store = account && composerDrafts(account)
  const prefix = getEditedWordsPrefix(sessionId)
  const key = edited?.key
  const isSaving = edited?.isSaving ?? false
  useRecoveredDrafts(prefix, input, (name) => name !== key)

  const latest = useRef(edited)
  const lastKey = useRef<string>(undefined)
  const original = useRef<string>(undefined)
  useLayoutEffect(() => {
    latest.current = edited
  })
  // The composer has let go of its draft by now.
  useLayoutEffect(() => {
    // Of an edit that has ended.
    if (lastKey.current !== undefined && lastKey.current !== key) {
      store?.forget(prefix + lastKey.current)
      lastKey.current = undefined
    }
    const composer = input.current
    // A page that comes back while the message is on its way shows it only if it is refused.
    const isShown = lastKey.current === key || isSaving
    if (key === undefined || isShown || !composer || !latest.current) return
    lastKey.current = key
    composer.setValues({ ...emptyContent, ...latest.current.content })
    original.current = serialize(composer.getValues())
    const changed = store?.read(prefix + key)
    if (changed) composer.setValues(readDraft(changed))
    composer.focus("end")
  }, [store, prefix, input, key, isSaving])

  useLayoutEffect(() => {
    const composer = input.current
    if (key === undefined || !composer || !store) return undefined
    const stop = composer.onContentChange((content) => {
      // On its way the message is nowhere else.
      if (latest.current?.isSaving) return
      const isChanged = serialize(content) !== original.current && !isEmptyDraft(content)
      if (isChanged) store.write(prefix + key, writeDraft(content))
      else store.forget(prefix + key)
    })
    // The last letters are not in the form yet.
    const finish = () => void composer.getValues()
    addEventListener("pagehide", finish)
    return () => {
      removeEventListener("pagehide", finish)
      composer.getValues()
      stop()
    }
  }, [store, prefix, input, key])
  return useSivoStableCallback((ended: string) => store?.forget(prefix + ended))
}

const serialize = ({
  message: words,
  files: attached,
  annotations: remarks
}: DraftContent): string => JSON.stringify([words, attached.map(({ name }) => name), remarks])
