import type { ReactNode } from "react"
import type { ChatPlace } from "../chatConversations.ts"
import { HandleSubmitProvider } from "../sending/HandleSubmitProvider.tsx"
import { useConversationAt } from "../useChatConversation.ts"
import { ChatConversationRoute } from "./ChatConversationRoute.tsx"

export interface ChatContainerProps extends ChatPlace {
  /** Reads the chat with `useChat`. */
  readonly children: ReactNode
}

/** One chat, or a new one. Whatever stands inside can read it and write in it. */
export function ChatContainer({ children, ...place }: ChatContainerProps) {
  const conversation = useConversationAt(place)
  // Nothing that belongs to one chat may stay for the next.
  return (
    <HandleSubmitProvider key={conversation.name}>
      <ChatConversationRoute conversation={conversation} productType={place.productType}>
        {children}
      </ChatConversationRoute>
    </HandleSubmitProvider>
  )
}
