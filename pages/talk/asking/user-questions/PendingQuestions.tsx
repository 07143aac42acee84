import { useImperativeHandle, type RefObject } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useAnswerDraft } from "../useAnswerDraft.ts"
import { askUserQuestionDraftSchema } from "./AskUserQuestionDraft.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"
import { QuestionCard } from "./QuestionCard.tsx"
import { useQuestionAnswers, type AskedQuestions } from "./useQuestionAnswers.ts"

/** Answers the current question with what stands in the composer. */
export interface AnswerTaker {
  readonly take: () => void
}

export interface PendingQuestionsProps {
  readonly message: ChatMessage
  readonly pending: PendingQuestion
  /** What the service says to answers that it has not taken. */
  readonly refusal: string | null
  readonly isTemporary: boolean
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** The questions that a message waits with, as far as they are answered. */
export function PendingQuestions({ isTemporary, ...props }: PendingQuestionsProps) {
  const { id, version } = props.message
  const askKey = JSON.stringify([id, version, props.pending.callbackId])
  const drafts = useAnswerDraft(askKey, askUserQuestionDraftSchema, isTemporary)
  return drafts.isLoaded && <Questions key={askKey} {...props} askKey={askKey} drafts={drafts} />
}

function Questions({
  taker,
  refusal,
  ...asked
}: AskedQuestions & Pick<PendingQuestionsProps, "taker" | "refusal">) {
  const card = useQuestionAnswers(asked)
  useImperativeHandle(taker, () => ({ take: card.onGoOn }))
  return <QuestionCard {...card} refusal={refusal} />
}
