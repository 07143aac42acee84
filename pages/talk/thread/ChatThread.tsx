/*
 * Fills the scrolling ChatShell from the chat's state: messages as items, older history above
 * them, disclaimer and error card below, and a control that floats by the end. Messages, chat id
 * and request id come from useChat, while the error is read through useChatRequestErrorDisplay,
 * the hook that MessageErrorCard uses as well. ChatConnectorDirectory wraps the whole shell, so it
 * surrounds whatever the items render.
 */
import { useTranslations } from "../../base/i18n/index.ts"
import { useChat } from "../conversation/index.ts"
import { ChatConnectorDirectory } from "../message-parts/index.ts"
import { useReadAloudTracking, useReadingEndsWithChat } from "../messages/index.ts"
import { ChatShell } from "../scroll/index.ts"
import { Disclaimer } from "./Disclaimer.tsx"
import { EarlierMessagesMark } from "./EarlierMessagesMark.tsx"
import { EndOfListControl } from "./EndOfListControl.tsx"
import { MessageErrorCard } from "./error-card/MessageErrorCard.tsx"
import { useChatRequestErrorDisplay } from "./error-card/useChatRequestErrorDisplay.ts"
import { useEarlierMessages } from "./useEarlierMessages.ts"
import { getMessageItemKey, useRenderMessage } from "./useRenderMessage.tsx"

export interface ChatThreadProps {
  /** Somebody else leads out of the chat. */
  readonly hasOwnEnd?: boolean
}

/** What was said in the chat. */
export function ChatThread({ hasOwnEnd = false }: ChatThreadProps) {
  const { chatId, conversation, messages, hasOlder, ...state } = useChat()
  const { disclaimer, isGenerating, requestId } = state
  // MessageErrorCard decides by itself whether to show; this check keeps contentEndSlot empty when
  // there is no disclaimer either.
  const hasError = useChatRequestErrorDisplay() !== null
  const renderItem = useRenderMessage()
  useReadAloudTracking()
  useReadingEndsWithChat(chatId)
  const t = useTranslations("Chat.page")
  // The last thing the user said marks the active exchange, whatever answers follow it; without
  // one, activeExchange is undefined.
  const question = messages.findLast(({ role }) => role === "user")
  const earlier = useEarlierMessages(chatId, hasOlder)
  return (
    <ChatConnectorDirectory>
      <ChatShell
        conversationKey={conversation.name}
        readingKey={chatId}
        label={t("conversation")}
        items={messages}
        getItemKey={getMessageItemKey}
        renderItem={renderItem}
        activeExchange={question && { itemKey: getMessageItemKey(question), isGenerating }}
        requestKey={requestId}
        earlierHistory={earlier?.history}
        contentStartSlot={earlier && <EarlierMessagesMark {...earlier} />}
        contentEndSlot={
          (hasError || disclaimer) && (
            <>
              {disclaimer && <Disclaimer>{disclaimer}</Disclaimer>}
              <MessageErrorCard />
            </>
          )
        }
        renderFloatingSlot={({ isAtEnd, scrollToEnd }) => (
          <EndOfListControl isAtEnd={isAtEnd} scrollToEnd={scrollToEnd} hasOwnEnd={hasOwnEnd} />
        )}
      />
    </ChatConnectorDirectory>
  )
}
