/*
 * Answers an agent's questions outside the session's own page. The single callback is wrapped as a
 * message for the session's question card, and a plain text composer below it serves as the place
 * to type. Card and composer meet in the taker ref: the card gets the ref, and submitting the
 * composer calls what is in it.
 */
import { useMemo, useRef } from "react"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { AnswerTaker } from "../../../talk/asking/index.ts"
import {
  CHAT_INPUT_SETTINGS,
  ChatInput,
  ChatInputProvider,
  useChatInput
} from "../../../talk/composer/index.ts"
import { SessionQuestions } from "../SessionQuestions.tsx"
import type { RequestPlace } from "../useTrackRequestAnswer.ts"

export interface AskedQuestionsProps {
  readonly sessionId: string
  readonly callback: ChunkOf<"task_callback">
  readonly place: RequestPlace
  readonly onAnswer: (answer: CallbackAnswer) => Promise<unknown>
}

/** The card of the session, over a composer for answers alone. What is half answered here is so there, too. */
export const AskedQuestions = (asked: AskedQuestionsProps) => (
  <ChatInputProvider>
    <CardOverComposer {...asked} />
  </ChatInputProvider>
)

function CardOverComposer({ sessionId, callback, place, onAnswer }: AskedQuestionsProps) {
  const t = useTranslations("Code.composer")
  const input = useChatInput()
  const taker = useRef<AnswerTaker>(null)
  // Kept stable because contentChunks is a new array each time, and the card rebuilds its chat
  // message whenever that array changes. The callback id doubles as the message id.
  const message = useMemo(
    () => ({ sessionId, id: callback.callbackId, turn: 0, contentChunks: [callback] }),
    [sessionId, callback]
  )
  return (
    <>
      <SessionQuestions
        message={message}
        taker={taker}
        place={place}
        onRespond={({ result }) => Promise.all(result.map(([, answer]) => onAnswer(answer)))}
      />
      <ChatInput
        ref={input}
        layout="one-row"
        isPlainText
        settings={settings}
        placeholder={t("placeholder_answer")}
        onSubmit={() => {
          // Submitting hands over to the card if it has set a taker, and otherwise does nothing.
          // The answer itself leaves through onRespond.
          taker.current?.take()
          return false
        }}
      />
    </>
  )
}

/**
 * Built once outside the component, so the composer gets the same object on every render.
 */
const settings = { ...CHAT_INPUT_SETTINGS, interactionMode: "text-only" } as const
