/*
 * Builds the chat page around one conversation. A refused chat gets a guard instead; otherwise the
 * providers wrap the header and Content, which reads the conversation through useChat and so must
 * stand inside ChatContainer. Content chooses between the start of a new chat and its thread, and
 * between the composer and the archived notice. In idle time it loads what will probably be needed
 * next.
 */
import { useParams } from "@tanstack/react-router"
import { useEffect } from "react"
import { PRODUCT_TYPES, VISIBILITIES, type ProductType } from "#shared/records/chat/index.ts"
import { ChatInputProvider } from "../../../talk/composer/index.ts"
import { ChatContainer, useChat } from "../../../talk/conversation/index.ts"
import { ReactionPromptProvider } from "../../../talk/messages/index.ts"
import { CanvaProvider } from "../../../talk/open-canvas/index.ts"
import { ChatThread } from "../../../talk/thread/index.ts"
import { ChatHeader } from "../header/ChatHeader.tsx"
import { NewChatSuggestions } from "../new-chat/lateNewChatSuggestions.ts"
import { NewChatHeader } from "../new-chat/NewChatHeader.tsx"
import { WorkChatPanels } from "../panels/WorkChatPanels.tsx"
import { ChatOnComputer } from "./ChatOnComputer.tsx"
import { ChatOpenTracker } from "./ChatOpenTracker.tsx"
import { ChatPageFrame } from "./ChatPageFrame.tsx"
import { ChatReadRefusedGuard } from "./ChatReadRefusedGuard.tsx"
import {
  ArchivedNotice,
  ChatInputPlace,
  preloadConversation,
  UnsentQuestions
} from "./latePageParts.tsx"
import { MoveToCreatedChat } from "./MoveToCreatedChat.tsx"
import { useChatPagePrefetch } from "./useChatPagePrefetch.ts"
import { useIsChatRefused } from "./useIsChatRefused.ts"

export interface ChatPageProps {
  readonly productType: ProductType
  /** No list will show the chat, and the service forgets it. */
  readonly isTemporary?: boolean
}

/** The chat of the address, or a new one, which gets its address with its first question. */
export function ChatPage({ productType, isTemporary = false }: ChatPageProps) {
  // Undefined on a route without a chat id, which is how a new chat is recognized here.
  const { chatId }: { readonly chatId?: string } = useParams({ strict: false })
  const isRefused = useIsChatRefused(chatId)
  // Returns before ChatContainer is mounted, so no conversation is set up for a refused chat.
  if (chatId !== undefined && isRefused) return <ChatReadRefusedGuard chatId={chatId} />
  return (
    <ChatInputProvider>
      <ChatContainer chatId={chatId} productType={productType} isTemporary={isTemporary}>
        {chatId === undefined ? <MoveToCreatedChat /> : <ChatOpenTracker chatId={chatId} />}
        <CanvaProvider>
          <WorkChatPanels enabled={productType === PRODUCT_TYPES.WORK}>
            <ChatHeader isTemporary={isTemporary} />
            <ReactionPromptProvider>
              <ChatOnComputer>
                <Content isTemporary={isTemporary} />
              </ChatOnComputer>
            </ReactionPromptProvider>
          </WorkChatPanels>
        </CanvaProvider>
      </ChatContainer>
    </ChatInputProvider>
  )
}

/** One tree for a new chat and a running one: the composer keeps its text, its settings and the focus. */
function Content({ isTemporary }: { readonly isTemporary: boolean }) {
  const { chatId, messages, isReadOnly, productType } = useChat()
  const prefetchNewestChat = useChatPagePrefetch(productType)
  // The first message ends this state even while the id is still null, so the thread appears
  // without waiting for the id.
  const isNew = chatId === null && messages.length === 0
  // Runs once after mounting. A failed preload is ignored, and leaving before the idle moment
  // cancels it.
  useEffect(() => {
    // The first question must find the place for its answer.
    const idle = requestIdleCallback(() => void preloadConversation().catch(() => {}))
    return () => cancelIdleCallback(idle)
  }, [])
  useEffect(() => {
    // Only a new chat prefetches another one. Once the first message is there, the cleanup cancels
    // a request that has not run yet.
    if (!isNew) return undefined
    const idle = requestIdleCallback(prefetchNewestChat)
    return () => cancelIdleCallback(idle)
  }, [isNew, prefetchNewestChat])
  // A chat opened by its address may be incognito without the isTemporary prop, so the first
  // message is asked too. Without messages only the prop counts. The composer gets this value,
  // while the headers get the prop.
  const isIncognito = isTemporary || messages[0]?.visibility === VISIBILITIES.INCOGNITO
  return (
    <ChatPageFrame
      isNew={isNew}
      input={isReadOnly ? <ArchivedNotice /> : <ChatInputPlace isTemporary={isIncognito} />}
      below={
        isNew &&
        !isTemporary && (
          <>
            <UnsentQuestions productType={productType} />
            <NewChatSuggestions />
          </>
        )
      }
    >
      {isNew ? <NewChatHeader isTemporary={isTemporary} /> : <ChatThread />}
    </ChatPageFrame>
  )
}
