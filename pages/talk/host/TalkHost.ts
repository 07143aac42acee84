import { createContext, useContext } from "react"
import type { ChatMessage, MessageKey, TaskCallbackAnswer } from "#shared/records/chat/index.ts"

/** The conversation itself, for what has to be known or done between two drawings. */
export interface HostConversation {
  readonly messages: readonly ChatMessage[]
  readonly subscribe: (listener: () => void) => () => void
  readonly getState: () => { readonly isGenerating: boolean }
  /** Goes on with an answer that has waited for these results. Tells whether they were taken. */
  readonly onTaskCallbackResume: (
    answer: MessageKey,
    results: TaskCallbackAnswer[]
  ) => Promise<boolean>
  /** Answers have not got through. Whoever has asked says so. */
  readonly hasUnsentAnswers: boolean
  /** The user wants to answer something else than what did not get through. */
  readonly forgetUnsentAnswers: () => void
  /** Whether it is known for sure how an answer has ended. */
  readonly isTurnSettledByStream: (answer: MessageKey) => boolean
  /** Reads on an answer that nobody reads any more. */
  readonly takeOver: () => Promise<void>
  readonly refreshMessages: () => Promise<void>
}

/** What parts of a message may ask of the conversation that shows them, whoever it is with. */
export interface TalkHost {
  /** Null until the service has made the conversation. */
  readonly chatId: string | null
  /** What is shown, the oldest message first. */
  readonly messages: readonly ChatMessage[]
  /** An answer is on its way. */
  readonly isGenerating: boolean
  readonly isReadOnly: boolean
  /** Why the last request came to nothing. */
  readonly error: { readonly category: string } | null
  readonly conversation: HostConversation
}

export const TalkHostContext = createContext<TalkHost | null>(null)

export function useTalkHost(): TalkHost {
  const host = useContext(TalkHostContext)
  if (!host) throw new Error("There is no conversation around this component")
  return host
}
