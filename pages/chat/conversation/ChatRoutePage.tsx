/*
 * Shows the chat that the address names, or a landing page with the field until a new chat has its
 * first message. The container provides the chat as context, and the parts below read it from
 * there. When a new chat receives its id, an effect adds its address to the history. The thread
 * keeps itself scrolled to the end while messages grow.
 */
import type { ProductType } from "#shared/chat/index.ts"
import { useParams, useRouter } from "@tanstack/react-router"
import { useEffect, useLayoutEffect, useRef, type ReactNode } from "react"
import { getProductChatRoute } from "../../navigation/index.ts"
import { createdChatHistoryState } from "../routes/createdChat.ts"
import { ChatField } from "./ChatField.tsx"
import { ChatContainer } from "./container/ChatContainer.tsx"
import { useChat } from "./container/ChatContext.ts"
import { ChatMessages } from "./container/ChatMessages.tsx"

export interface ChatRoutePageProps {
  readonly productType: ProductType
  /** What is shown before the first question, around the field. */
  readonly renderLanding: (field: ReactNode) => ReactNode
}

/** A chat of the address, or a new one that gets its address with its first question. */
export function ChatRoutePage({ productType, renderLanding }: ChatRoutePageProps) {
  // Not strict, because the page serves routes with and without a chatId; undefined means a new
  // chat.
  const { chatId }: { readonly chatId?: string } = useParams({ strict: false })
  return (
    <ChatContainer chatId={chatId} productType={productType}>
      <MoveToCreatedChat isNew={chatId === undefined} />
      <Page renderLanding={renderLanding} />
    </ChatContainer>
  )
}

function Page({ renderLanding }: Pick<ChatRoutePageProps, "renderLanding">) {
  const { chatId, messages, isReadOnly } = useChat()
  // Both must hold: the first message of a new chat can be there before its id, and the thread has
  // to show it already.
  if (chatId === null && messages.length === 0) return renderLanding(<ChatField />)
  return (
    <>
      <Thread>
        <ChatMessages />
      </Thread>
      {!isReadOnly && (
        <div className="mx-auto mb-4 w-[min(var(--measure)+2*var(--hang),100%-32px)] shrink-0">
          <ChatField />
        </div>
      )}
    </>
  )
}

function MoveToCreatedChat({ isNew }: { readonly isNew: boolean }) {
  const { chatId, productType } = useChat()
  const { history } = useRouter()
  useEffect(() => {
    // isNew comes from the address and chatId from the conversation. Once the address names the
    // chat, isNew is false and nothing more is pushed.
    if (!isNew || chatId === null) return
    history.push(getProductChatRoute(productType, chatId), createdChatHistoryState(chatId))
  }, [chatId, history, isNew, productType])
  return null
}

/** Follows the end of the conversation as long as the reader is there. */
function Thread({ children }: { readonly children: ReactNode }) {
  // Called for its subscription alone: each change of the chat renders the thread again and so
  // runs the layout effect below.
  useChat()
  const scroller = useRef<HTMLDivElement>(null)
  // A ref, since scrolling should not cause a render. It starts as true, so a chat opens at its
  // end.
  const isAtEnd = useRef(true)
  useLayoutEffect(() => {
    const element = scroller.current
    // No dependency list: it runs after each render, before the browser paints, so the growth is
    // not seen as a jump.
    if (element && isAtEnd.current) element.scrollTop = element.scrollHeight
  })
  return (
    <div
      ref={scroller}
      onScroll={({ currentTarget: { scrollTop, scrollHeight, clientHeight } }) => {
        // Less than 40 px from the end still counts as there. With a height of 2000 and a view of
        // 600, a scrollTop of 1370 leaves 30 and follows on, while 1350 leaves 50 and stays put.
        isAtEnd.current = scrollHeight - scrollTop - clientHeight < 40
      }}
      className="@container/page min-h-0 flex-1 overflow-x-clip overflow-y-auto pt-3 pb-10"
    >
      {children}
    </div>
  )
}
