import { createContext, useContext, useRef, type ReactNode, type RefObject } from "react"
import type { ChatInputHandle } from "./ChatInputHandle.ts"

const ChatInputReference = createContext<RefObject<ChatInputHandle | null> | null>(null)

/** Stands around a page with a composer, so that the rest of the page can reach it. */
export function ChatInputProvider({ children }: { readonly children: ReactNode }) {
  const reference = useRef<ChatInputHandle>(null)
  return <ChatInputReference value={reference}>{children}</ChatInputReference>
}

/** The page's composer. It is empty while none is shown. */
export function useChatInput(): RefObject<ChatInputHandle | null> {
  const reference = useContext(ChatInputReference)
  if (!reference) throw new Error("There is no page with a composer around this component")
  return reference
}
