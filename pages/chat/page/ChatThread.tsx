/*
 * Joins the state of the current chat to the scrolling shell that shows its messages. What useChat
 * gives is turned into the shell's terms: the messages as items, the latest question as the active
 * exchange, and the cache's loader as the way to older ones. Two hooks for reading aloud run
 * beside it and give nothing to the markup. A disclaimer and an error card follow the last message
 * when there is cause for either.
 */
import { useMemo } from "react"
import { useTranslations } from "../../i18n/index.ts"
import { useChat } from "../conversation/container/ChatContext.ts"
import { getMessageItemKey, useRenderMessage } from "../conversation/container/useRenderMessage.tsx"
import { MessageErrorCard } from "../conversation/error-card/MessageErrorCard.tsx"
import { useChatRequestErrorDisplay } from "../conversation/error-card/useChatRequestErrorDisplay.ts"
import { ChatConnectorDirectory } from "../message-parts/harness/ChatConnectorDirectory.tsx"
import { useChatMessagesCache } from "../messages-cache/getChatMessagesCache.ts"
import { useReadAloudTracking, useReadingEndsWithChat } from "../read-aloud/useReadAloudTracking.ts"
import { ChatShell } from "../scroll/ChatShell.tsx"
import { Disclaimer } from "./Disclaimer.tsx"
import { EndOfListControl } from "./EndOfListControl.tsx"

export interface ChatThreadProps {
  /** Somebody else leads out of the chat. */
  readonly hasOwnEnd?: boolean
}

/** What was said in the chat. */
export function ChatThread({ hasOwnEnd = false }: ChatThreadProps) {
  const { chatId, conversation, messages, hasOlder, ...state } = useChat()
  const { disclaimer, isGenerating, requestId } = state
  // Only decides whether the slot at the end is filled. A disclaimer alone fills it too, so the
  // card can be mounted without an error.
  const hasError = useChatRequestErrorDisplay() !== null
  const renderItem = useRenderMessage()
  useReadAloudTracking()
  useReadingEndsWithChat(chatId)
  const t = useTranslations("Chat.page")
  const cache = useChatMessagesCache()
  // Searched from the end, since a reply may follow it: of user, assistant, user, assistant it is
  // the third. In an empty chat it is undefined, and so is the active exchange.
  const question = messages.findLast(({ role }) => role === "user")
  // Stays the same object until the cache, the chat or hasOlder changes, so new messages alone do
  // not hand the shell a new loader. A chat without an id has nothing to load by.
  const earlierHistory = useMemo(
    () =>
      hasOlder && chatId !== null
        ? ({
            status: "available",
            loadWithinScreen: true,
            load: () => cache.loadOlder({ chatId })
          } as const)
        : undefined,
    [cache, chatId, hasOlder]
  )
  return (
    <ChatConnectorDirectory>
      <ChatShell
        conversationKey={conversation.name}
        label={t("conversation")}
        items={messages}
        getItemKey={getMessageItemKey}
        renderItem={renderItem}
        activeExchange={question && { itemKey: getMessageItemKey(question), isGenerating }}
        requestKey={requestId}
        earlierHistory={earlierHistory}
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
