import type { TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { messageAwaitsTaskCallbackResults } from "#shared/records/task-callbacks/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { isWithoutConnection } from "../isWithoutConnection.ts"
import { useSendAnswers } from "../useSendAnswers.ts"

export interface TaskCallbackResume {
  readonly isGenerating: boolean
  /** Also when the chat has gone on since. */
  readonly isReadOnly: boolean
  /** What did not get through goes out by itself once there is a connection. */
  readonly isOffline: boolean
  /** Goes on with the answer. Tells whether it waits no longer: another window may have been faster. */
  readonly onTaskCallbackResume: (result: TaskCallbackAnswer) => Promise<boolean>
  /** The user is about to answer something else than what did not get through. */
  readonly forgetUnsentAnswers: () => void
}

/** For the cards inside a message, each of which answers one callback. */
export function useTaskCallbackResume(): TaskCallbackResume {
  const { conversation, error, isGenerating, isReadOnly: isChatReadOnly, messages } = useTalkHost()
  const sendAnswers = useSendAnswers()
  const place = useMessageContext()
  const last = messages.at(-1)
  const isLast = last?.id === place?.id && last?.version === place?.version
  // Whoever has written on does not want to answer any more.
  const isReadOnly = isChatReadOnly || !isLast || last?.generationStatus === "canceled"
  return {
    isGenerating,
    isReadOnly,
    isOffline: isWithoutConnection(error),
    forgetUnsentAnswers: () => conversation.forgetUnsentAnswers(),
    async onTaskCallbackResume(result) {
      if (!place) return false
      const outcome = await sendAnswers(place, [result], (known) =>
        messageAwaitsTaskCallbackResults(known, [result.callbackId])
      )
      return outcome !== "lost"
    }
  }
}
