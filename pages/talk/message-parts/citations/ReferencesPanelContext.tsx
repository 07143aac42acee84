import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { MessagePlace } from "../../message-model/index.ts"

/** A knowledge document, opened from an answer. */
export interface KnowledgeBaseFile {
  readonly name: string
  /** From the root on. */
  readonly path: string
  /** The id of a heading. */
  readonly hash?: string
}

/** The answer whose sources stand beside the chat, */
export interface MessageData extends Pick<MessagePlace, "chatId" | "id" | "version"> {
  /** or one of them in their place. */
  readonly file?: KnowledgeBaseFile
}

interface ReferencesPanelState {
  readonly message: MessageData | null
  readonly setMessage: (message: MessageData | null) => void
}

const ReferencesPanelContext = createContext<ReferencesPanelState | null>(null)

export interface ReferencesPanelProviderProps {
  readonly isEnabled: boolean
  /** Null for a new chat. */
  readonly chatId: string | null
  readonly children: ReactNode
}

/** Lets the answers inside show their sources beside the chat. */
export function ReferencesPanelProvider({
  isEnabled,
  chatId,
  children
}: ReferencesPanelProviderProps) {
  const [shown, setMessage] = useState<MessageData | null>(null)
  // Another chat begins without.
  const message = shown?.chatId === chatId ? shown : null
  const value = useMemo(() => (isEnabled ? { message, setMessage } : null), [isEnabled, message])
  return <ReferencesPanelContext value={value}>{children}</ReferencesPanelContext>
}

/** Null where sources have no place beside the chat. */
export const useReferencesPanel = (): ReferencesPanelState | null =>
  useContext(ReferencesPanelContext)
