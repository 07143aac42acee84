import { createContext, useContext, useMemo, useState, type ReactNode } from "react"
import type { MessagePlace } from "../../message-model/index.ts"

/** The answer whose sources stand beside the chat. */
export type MessageData = Pick<MessagePlace, "chatId" | "id" | "version">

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
