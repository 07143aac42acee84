import { createContext, useContext, type ReactNode } from "react"

/**
 * Asks before a chat goes on from an earlier message, when what comes after it has changed people's files.
 * False when the chat is to stay as it is.
 */
export type AskBeforeRewind = (messageId: string) => Promise<boolean>

const AskBeforeRewindContext = createContext<AskBeforeRewind>(() => Promise.resolve(true))

export interface AskBeforeRewindProviderProps {
  readonly value: AskBeforeRewind
  readonly children: ReactNode
}

export const AskBeforeRewindProvider = ({ value, children }: AskBeforeRewindProviderProps) => (
  <AskBeforeRewindContext value={value}>{children}</AskBeforeRewindContext>
)

/** For whoever edits a question, or has it answered again. */
export const useAskBeforeRewind = (): AskBeforeRewind => useContext(AskBeforeRewindContext)
