import { skipToken, useQuery } from "@tanstack/react-query"
import { memo } from "react"
import { VISIBILITIES, type ChatMessage } from "#shared/chat/index.ts"
import { useSession } from "../../../account/index.ts"
import { procedureUtils, queryClient } from "../../../query/index.ts"
import { Message } from "../../message-parts/Message.tsx"
import { MessageErrorCard } from "../error-card/MessageErrorCard.tsx"
import { SentMessageEditor } from "../sent-message/SentMessageEditor.tsx"
import { useChat } from "./ChatContext.ts"
import { getAnswerSettings } from "./getAnswerSettings.ts"

/** While an answer grows only its own message is drawn again. */
const StillMessage = memo(Message)

/** The conversation's messages, one below the other, and what went wrong with the last of them. */
export function ChatMessages() {
  const { chat, chatId, conversation, editMessageId, isGenerating, isReadOnly, ...shown } =
    useChat()
  const { messages, productType, setEditMessageId } = shown
  const session = useSession()?.session ?? null
  const canvas = useChatCanvas(chatId)
  const last = messages.at(-1)
  const handleEdit = (message: ChatMessage) => setEditMessageId(message.id)
  const handleRewrite = (message: ChatMessage) =>
    void conversation.rewrite(message, getAnswerSettings(chat, message))
  return (
    <>
      {messages.map((message) =>
        message.id === editMessageId ? (
          <SentMessageEditor key={getMessageItemKey(message)} message={message} />
        ) : (
          <StillMessage
            key={getMessageItemKey(message)}
            message={message}
            isGenerating={isGenerating && message === last}
            isReadOnly={isReadOnly}
            isLastTurn={message.turn === last?.turn}
            isLastMessage={message === last}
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
      )}
      <MessageErrorCard />
    </>
  )
}

/** A question keeps it when the service takes it, and an answer through its versions. */
export const getMessageItemKey = ({ turn, role }: ChatMessage): string => `${turn} ${role}`

const useChatCanvas = (chatId: string | null) =>
  useQuery(
    procedureUtils.canva.all.queryOptions(chatId === null ? skipToken : { chatId }),
    queryClient
  ).data?.items

/** No answer asks for an allowance yet. */
const doNothing = () => {}
