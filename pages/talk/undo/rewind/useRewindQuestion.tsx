/*
 * Holds back a rewind until it is settled whether file changes are put back first. `ask` returns a
 * promise: it loads omitted message contents, then gives true at once when the part to be dropped
 * has no undoable call, and otherwise stores the promise's resolver in `asked`. That state makes
 * `question` a dialog, whose closing resolves the promise. The caller must render `question`, or
 * nobody can answer.
 */
import { useState, type ReactNode } from "react"
import type { UndoRow } from "#shared/desktop/computer-access/UndoRow.ts"
import { CHANGE_SET_UNDO_STATES } from "#shared/desktop/files-layer/ApplyRecords.ts"
import { getMessagesActiveBranch, type ChatMessage } from "#shared/records/chat/index.ts"
import {
  createLateComponent,
  toast,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import { getChatMessagesCache, storeLoadedMessageContent } from "../../chat-data/index.ts"
import { useTalkHost } from "../../host/index.ts"
import type { ChangeSetUndos } from "../ChangeSetUndos.tsx"
import type { AskBeforeRewind } from "./AskBeforeRewind.tsx"
import { readRewound } from "./readRewound.ts"
import type { RewindDialogProps } from "./RewindDialog.tsx"

const RewindDialog = createLateComponent<RewindDialogProps>(
  async () => (await import("./RewindDialog.tsx")).RewindDialog
)

interface Asked {
  readonly messageId: string
  readonly answer: (isToRewind: boolean) => void
}

/** Asks what becomes of people's files when a chat goes on from an earlier message. */
export function useRewindQuestion(undos: ChangeSetUndos | null): {
  readonly ask: AskBeforeRewind
  /** Has to be drawn. */
  readonly question: ReactNode
} {
  const { conversation, messages } = useTalkHost()
  const t = useTranslations("Chat.change_set_undo.rewind")
  const [asked, setAsked] = useState<Asked | null>(null)

  const ask = useSivoStableCallback(async (messageId: string): Promise<boolean> => {
    // Without an undoable row in the whole chat the rewind may go on, and no content is loaded for
    // it.
    if (!undos || !Array.from(undos.statuses.values()).some(isUndoable)) return true
    // A function, because the messages are read again after loading, when tool calls may have
    // appeared in them.
    const read = () => getMessagesActiveBranch(conversation.messages)
    try {
      await loadContents(read(), messageId)
    } catch {
      // Without the contents the list of calls could be too short, so the rewind is refused, as
      // after a cancel.
      toast.error(t("not_read"))
      return false
    }
    if (listToPutBack(undos, read(), messageId).length === 0) return true
    const { promise, resolve } = Promise.withResolvers<boolean>()
    setAsked({ messageId, answer: resolve })
    return promise
  })

  const rewound = asked && readRewound(messages, asked.messageId)
  const question = asked && rewound && undos && (
    <RewindDialog
      // Another window may go on with the chat meanwhile: then it is another question.
      key={rewound.key}
      rows={listToPutBack(undos, messages, asked.messageId)}
      undo={undos.undo}
      onClose={(isToRewind) => {
        // Takes the dialog away first; whoever awaits `ask` goes on after that.
        setAsked(null)
        asked.answer(isToRewind)
      }}
    />
  )
  return { ask, question }
}

/** The newest first. */
function listToPutBack(
  { statuses }: ChangeSetUndos,
  messages: readonly ChatMessage[],
  messageId: string
): readonly UndoRow[] {
  // When the message is gone, `readRewound` gives null, the set is empty, and so is the list.
  const callIds = new Set(readRewound(messages, messageId)?.callIds)
  // A Map keeps the order of insertion, so rows that came as tidy, edit leave here as edit, tidy.
  return Array.from(statuses.values())
    .filter((row) => isUndoable(row) && callIds.has(row.toolCallId))
    .toReversed()
}

const isUndoable = ({ state }: UndoRow) => state === CHANGE_SET_UNDO_STATES.undoable

/** What nobody has looked at yet has come without its content, and so without its tool calls. */
async function loadContents(messages: readonly ChatMessage[], messageId: string): Promise<void> {
  const start = messages.findIndex(({ id }) => id === messageId)
  const rewound = start === -1 ? [] : messages.slice(start)
  const omitted = rewound.filter(({ contentOmitted }) => contentOmitted)
  // One failed request rejects the whole, which `ask` catches; contents stored by then stay in the
  // cache.
  await Promise.all(
    omitted.map(async ({ chatId, id, version }) => {
      const request = { chatId, messageId: id, messageVersion: version }
      const loaded = await apiWithoutReact.message.get.query(request)
      storeLoadedMessageContent(getChatMessagesCache(), loaded)
    })
  )
}
