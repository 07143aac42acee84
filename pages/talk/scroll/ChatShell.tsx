import { ChatShellConversation, type ChatShellConversationProps } from "./ChatShellConversation.tsx"

export interface ChatShellProps<Item> extends ChatShellConversationProps<Item> {
  /** Another conversation begins with another key. A new chat keeps its own when it gets its id. */
  readonly conversationKey: string
}

/** The page that a conversation is read on. It stays with the latest exchange, or with the reader. */
export function ChatShell<Item>({
  conversationKey,
  loadingContent,
  ...conversation
}: ChatShellProps<Item>) {
  return (
    <ChatShellConversation
      key={conversationKey}
      {...conversation}
      loadingContent={typeof loadingContent === "boolean" ? null : loadingContent}
    />
  )
}
