import { useLayoutEffect, useRef, type RefObject } from "react"
import { useSession } from "../../../service/account/index.ts"
import { getDraftStore } from "../../../service/kept/index.ts"
import {
  FORM_DEFAULT_VALUES,
  isEmptyDraft,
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
 * changed in it lies in the draft store: after a kill it comes back as something new to say.
 */
export function useEditedWords({ sessionId, input, edited }: EditedWordsOptions): void {
  const account = useSession()?.session
  const store = account && getDraftStore(account)
  useRecoveredDrafts(getEditedWordsPrefix(sessionId), input)

  const key = edited?.key
  const latest = useRef(edited)
  const lastKey = useRef<string>(undefined)
  useLayoutEffect(() => {
    latest.current = edited
  })
  // The composer has let go of its draft by now.
  useLayoutEffect(() => {
    const composer = input.current
    const prefix = getEditedWordsPrefix(sessionId)
    // Of an edit that has ended. One whose composer has gone leaves its words behind.
    if (lastKey.current !== undefined && lastKey.current !== key) {
      void store?.set(prefix + lastKey.current, null)
    }
    lastKey.current = key
    if (key === undefined || !composer || !latest.current) return undefined
    composer.setValues({ ...emptyContent, ...latest.current.content })
    composer.focus("end")
    if (!store) return undefined
    const name = prefix + key
    const original = serialize(composer.getValues())
    const stop = composer.onContentChange((content) => {
      // On its way the message is nowhere else.
      if (latest.current?.isSaving) return
      const isChanged = serialize(content) !== original && !isEmptyDraft(content)
      void store.set(name, isChanged ? writeDraft(content) : null)
    })
    const finish = () => {
      // The last letters are not in the form yet.
      composer.getValues()
      store.flush()
    }
    addEventListener("pagehide", finish)
    return () => {
      removeEventListener("pagehide", finish)
      composer.getValues()
      stop()
    }
  }, [store, sessionId, input, key])
}

const serialize = ({
  message: words,
  files: attached,
  annotations: remarks
}: DraftContent): string => JSON.stringify([words, attached.map(({ name }) => name), remarks])
