import { useImperativeHandle, useMemo, useState, useSyncExternalStore, type Ref } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { isEmptyDraft, useChatInput } from "../../../talk/composer/index.ts"
import type { MessageToSend } from "../../session/index.ts"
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

/** A message that the session has already, and that stands in the composer again: it waited, or was rewound. */
export function useTakenBackMessage({ ref, sessionId, editing, rewind }: TakenBackOptions) {
  const input = useChatInput()
  const edit = useSyncExternalStore(editing.subscribe, editing.getState)
  const [rewound, setRewound] = useState<EditedMessage | null>(null)
  const message = useMemo(() => rewound ?? toEditedMessage(edit), [rewound, edit])
  useEditedWords({ sessionId, input, edited: message })

  useImperativeHandle(
    ref,
    () => ({
      restoreRewoundMessage(item) {
        editing.leave()
        const before = input.current?.getValues()
        if (!before) return null
        const content = composerDataForRewoundMessage(before, readRewoundMessage(item))
        setRewound({ key: item.id, content, isSaving: false })
        return isEmptyDraft(before) ? null : before
      },
      // The draft from before comes back by itself as soon as nothing is taken back.
      keepEditAsDraft: () => setRewound(null)
    }),
    [editing, input]
  )

  const sendRewound = async (
    sent: MessageToSend,
    item: EditedMessage,
    { send }: ComposerRewind
  ) => {
    setRewound({ ...item, isSaving: true })
    const isSent = await send(sent)
    setRewound((now) => {
      if (now?.key !== item.key) return now
      return isSent ? null : { ...item, isSaving: false }
    })
    return isSent
  }
  /** Null: nothing is taken back, and the message is a new one. */
  const save = (sent: MessageToSend & { readonly idempotencyKey: string }) => {
    if (rewound && rewind) return sendRewound(sent, rewound, rewind)
    setRewound(null)
    return edit?.status === "editing" ? editing.saveEdit(sent) : null
  }
  const cancel = useSivoStableCallback((): boolean => {
    if (!rewound) return editing.handleQueuedEditEscape()
    input.current?.setValues(emptyContent)
    setRewound(null)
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

const countFiles = ({ edit }: QueuedEditState): number =>
  edit.item.content.filter((part) => part.type === "resource_id" && part.subType === "attachment")
    .length
