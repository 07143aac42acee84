/*
 * Makes the function that turns a message into its editor or into the message with its bar. It
 * takes what it needs from the chat, the session and the canvas versions, and passes edit and
 * rewrite handlers down. Both handlers and the function itself are memoized, so their identity
 * changes only with their dependencies. The message list is not among these: only two plain values
 * taken from its last message are.
 */
import { useCallback, type ReactNode } from "react"
import { VISIBILITIES, type ChatMessage } from "#shared/records/chat/index.ts"
import { useSession } from "../../service/account/index.ts"
import { useCanvaVersions } from "../chat-data/index.ts"
import { useChat, getAnswerSettings } from "../conversation/index.ts"
import { MessageWithBar, SentMessageEditor } from "../messages/index.ts"
import { useFlushCanvaBeforeChat } from "../open-canvas/index.ts"
import { useAskBeforeRewind } from "../undo/index.ts"

/**
 * Draws one message of the chat. The function stays the same while an answer grows, so that a list can
 * leave all other messages as they are.
 */
export function useRenderMessage(): (message: ChatMessage) => ReactNode {
  const { chat, chatId, conversation, editMessageId, isGenerating, isReadOnly, ...shown } =
    useChat()
  const { messages, productType, setEditMessageId } = shown
  const session = useSession()?.session ?? null
  const canvas = useCanvaVersions(chatId)
  const askBeforeRewind = useAskBeforeRewind()
  const saveCanva = useFlushCanvaBeforeChat()
  // A growing answer may be a new object on each change, but its turn and key stay equal by value,
  // which keeps the callback below the same. In an empty chat both are undefined.
  const last = messages.at(-1)
  const lastTurn = last?.turn
  const lastKey = last && getMessageItemKey(last)

  const handleEdit = useCallback(
    (message: ChatMessage) => setEditMessageId(message.id),
    [setEditMessageId]
  )
  // The order matters: the question comes first, so that a refusal leaves everything untouched,
  // and the canvas is saved before the new answer is asked for. If saving throws, no rewrite
  // starts.
  const handleRewrite = useCallback(
    async (message: ChatMessage) => {
      if (!(await askBeforeRewind(message.id))) return
      await saveCanva()
      await conversation.rewrite(message, getAnswerSettings(chat, message))
    },
    [askBeforeRewind, saveCanva, conversation, chat]
  )
  return useCallback(
    (message) => {
      // The message being edited gives its place to the editor. A change of editMessageId renews
      // the function, so a list draws its messages again then.
      if (message.id === editMessageId) return <SentMessageEditor message={message} />
      // Compared by turn and role rather than by id, so the mark stays when an answer gets another
      // id. The question and the answer of the last turn both have isLastTurn, but just one of
      // them is the last message.
      const isLastMessage = getMessageItemKey(message) === lastKey
      return (
        <MessageWithBar
          message={message}
          isGenerating={isGenerating}
          isReadOnly={isReadOnly}
          isLastTurn={message.turn === lastTurn}
          isLastMessage={isLastMessage}
          handleEdit={handleEdit}
          handleRewrite={handleRewrite}
          handleToolCallConfirmation={doNothing}
          user={session?.user ?? null}
          session={session}
          productType={productType}
          features={chat?.features ?? undefined}
          canvas={canvas}
          incognito={chat?.visibility === VISIBILITIES.INCOGNITO}
        />
      )
    },
    [
      canvas,
      chat,
      editMessageId,
      handleEdit,
      handleRewrite,
      isGenerating,
      isReadOnly,
      lastKey,
      lastTurn,
      productType,
      session
    ]
  )
}

/** A question keeps it when the service takes it, and an answer through its versions. */
export const getMessageItemKey = ({ turn, role }: ChatMessage): string => `${turn} ${role}`

/** No answer asks for an allowance yet. */
const doNothing = () => {}
