import type { ReactNode } from "react"
import { TalkHostContext } from "../../host/index.ts"
import { ChatContext, type ChatContextValue } from "./ChatContext.ts"

export interface ChatProviderProps {
  readonly value: ChatContextValue
  readonly children: ReactNode
}

/** Gives the chat to its page, and to the parts of messages what they may know of it. */
export const ChatProvider = ({ value, children }: ChatProviderProps) => (
  <ChatContext value={value}>
    <TalkHostContext value={value}>{children}</TalkHostContext>
  </ChatContext>
)
