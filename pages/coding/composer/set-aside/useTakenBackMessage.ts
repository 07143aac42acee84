/*
 * Manages the one message that stands in the composer again, either a queued one being edited or a
 * rewound one. Both are brought into the same EditedMessage shape, which useEditedWords puts into
 * the composer. Rewound messages are kept per session in a page store, queued edits in the editing
 * object. Saving goes to the rewind's send or to the editing object, and the stored words are
 * forgotten once that succeeds or the user cancels.
 */
import { useImperativeHandle, useMemo, useSyncExternalStore, type Ref } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { PageStore, usePageStore } from "../../../service/account-change/index.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  composerDrafts,
  isEmptyDraft,
  joinMessages,
  useChatInput
} from "../../../talk/composer/index.ts"
import type { MessageToSend } from "../../session/index.ts"
import { getSessionDraftName } from "../draftNames.ts"
import { getEditableMessageFromContent } from "../payload/editedContent.ts"
import type { QueuedEditState, QueuedMessageEditing } from "../queue/QueuedMessageEditing.ts"
import { composerDataForRewoundMessage } from "../rewind/composerDataForRewoundMessage.ts"
import { readRewoundMessage } from "../rewind/readRewoundMessage.ts"
import type { ComposerRewind, SessionComposerHandle } from "../SessionComposer.tsx"
import { emptyContent, useEditedWords, type EditedMessage } from "./useEditedWords.ts"

interface TakenBackOptions {
  readonly ref: Ref<SessionComposerHandle> | undefined
  readonly sessionId: string
  readonly editing: QueuedMessageEditing
  readonly rewind: ComposerRewind | null
}

/** By session: whoever comes back to one finds its message as it was left. */
const rewoundMessages = new PageStore<ReadonlyMap<string, EditedMessage>>(new Map())

/**
 * Null removes the session's entry. The map is copied first, so that one already handed to a
 * reader does not change under it.
 */
function setRewound(sessionId: string, message: EditedMessage | null): void {
  const messages = new Map(rewoundMessages.get())
  if (message) messages.set(sessionId, message)
  else messages.delete(sessionId)
  rewoundMessages.set(messages)
}

export type TakenBackMessage = ReturnType<typeof useTakenBackMessage>

/** A message that the session has already, and that stands in the composer again: it waited, or was rewound. */
export function useTakenBackMessage({ ref, sessionId, editing, rewind }: TakenBackOptions) {
  const input = useChatInput()
  const account = useSession()?.session
  const edit = useSyncExternalStore(editing.subscribe, editing.getState)
  const kept = usePageStore(rewoundMessages).get(sessionId)
  // The change can end while another session is shown.
  const rewound = (rewind && kept) ?? null
  // A rewound message goes before a queued edit. The memo keeps the object the same between
  // renders, as the handle below is rebuilt whenever it changes.
  const message = useMemo(() => rewound ?? toEditedMessage(edit), [rewound, edit])
  const forgetWords = useEditedWords({ sessionId, input, edited: message })

  useImperativeHandle(
    ref,
    () => ({
      restoreRewoundMessage(item) {
        // An edit of a queued message ends before the composer is read, and the rewound message
        // takes its place.
        editing.leave()
        const before = input.current?.getValues()
        if (!before) return null
        const content = composerDataForRewoundMessage(before, readRewoundMessage(item))
        // Nothing is written to the composer here. The new key makes useEditedWords put the
        // content in.
        setRewound(sessionId, { key: item.id, content, isSaving: false })
        // Gives the caller the draft that the rewound message displaces, or null if that draft was
        // empty.
        return isEmptyDraft(before) ? null : before
      },
      restoreUnsentMessage(item) {
        const composer = input.current
        const now = composer?.getValues()
        if (!composer || !now) return
        const { idempotencyKey: messageKey } = item.message
        const unsent = composerDataForRewoundMessage(now, {
          ...readRewoundMessage(item),
          ...(messageKey !== undefined && { uploadedFor: { messageKey, place: sessionId } })
        })
        // These come from the unsent message alone, since composerDataForRewoundMessage replaces
        // the draft's own. What the composer holds now is therefore added behind them below.
        const { files, annotations } = unsent
        // Another message stands in the composer, whose own draft comes back after that.
        if (message && account) {
          const content = { message: unsent.message, files, annotations }
          void addToDraft(composerDrafts(account), getSessionDraftName(sessionId), content)
          return
        }
        composer.setValues({
          message: joinMessages(unsent.message, now.message),
          files: [...files, ...now.files],
          annotations: [...annotations, ...now.annotations]
        })
        composer.focus("end")
      },
      // The draft from before comes back by itself as soon as nothing is taken back.
      keepEditAsDraft: () => setRewound(sessionId, null)
    }),
    [editing, input, sessionId, message, account]
  )

  const sendRewound = async (
    sent: MessageToSend,
    item: EditedMessage,
    { send }: ComposerRewind
  ) => {
    // A second send while the first is under way does nothing and reports false.
    if (item.isSaving) return false
    // While this is set, useEditedWords stores no changes of the composer's content.
    setRewound(sessionId, { ...item, isSaving: true })
    const isSent = await send(sent)
    // During the wait the user may have cancelled or rewound another message. The key tells
    // whether the entry is still this one, and otherwise it is left alone.
    if (rewoundMessages.get().get(sessionId)?.key === item.key) {
      // Sent, the message is gone from here. Refused, it comes back as it was, with isSaving
      // false, and can be sent again.
      setRewound(sessionId, isSent ? null : item)
    }
    return isSent
  }
  /** Null: nothing is taken back, and the message is a new one. */
  const save = (sent: MessageToSend & { readonly idempotencyKey: string }) => {
    if (!message) return null
    // Without a rewind there is no rewound message either, so the second check only narrows the
    // type.
    const saving = rewound && rewind ? sendRewound(sent, rewound, rewind) : editing.saveEdit(sent)
    return saving.then((isSaved) => {
      // Only after success: the changed words of a refused message stay in the draft store.
      if (isSaved) forgetWords(message.key)
      return isSaved
    })
  }
  const cancel = useSivoStableCallback((): boolean => {
    if (message) forgetWords(message.key)
    // A queued edit is ended by its own object, whose answer is passed on. The lines below are for
    // a rewound message only.
    if (!rewound) return editing.handleQueuedEditEscape()
    input.current?.setValues(emptyContent)
    setRewound(sessionId, null)
    rewind?.onCancel()
    return true
  })
  return {
    message,
    isRewound: rewound !== null,
    /** Files of a waiting message, which stay with it. */
    keptFileCount: edit ? countFiles(edit) : 0,
    save,
    cancel
  }
}

const noIcons = new Map<string, never>()

/** Only once the message is there: until then the composer holds its own draft. */
function toEditedMessage(state: QueuedEditState | null): EditedMessage | null {
  if (!state || state.status === "starting") return null
  const { editId, item } = state.edit
  return {
    key: editId,
    content: { message: getEditableMessageFromContent(item.content, noIcons) },
    isSaving: state.status === "submitting"
  }
}

/**
 * Counts attachments alone: a text and two attached files give 2.
 */
const countFiles = ({ edit }: QueuedEditState): number =>
  edit.item.content.filter((part) => part.type === "resource_id" && part.subType === "attachment")
    .length
