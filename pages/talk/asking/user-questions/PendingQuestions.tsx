import { useImperativeHandle, type RefObject } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"
import { QuestionCard } from "./QuestionCard.tsx"
import { useQuestionDrafts } from "./questionDrafts.ts"
import { useQuestionAnswers, type AskedQuestions } from "./useQuestionAnswers.ts"

/** Answers the current question with what stands in the composer. */
export interface AnswerTaker {
  readonly take: () => void
}

export interface PendingQuestionsProps {
  readonly message: ChatMessage
  readonly pending: PendingQuestion
  readonly isTemporary: boolean
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** The questions that a message waits with, as far as they are answered. */
export function PendingQuestions({ isTemporary, ...props }: PendingQuestionsProps) {
  const { id, version } = props.message
  const askKey = JSON.stringify([id, version, props.pending.callbackId])
  const drafts = useQuestionDrafts(askKey, isTemporary)
  return drafts.isLoaded && <Questions key={askKey} {...props} askKey={askKey} drafts={drafts} />
}

function Questions({ taker, ...asked }: AskedQuestions & Pick<PendingQuestionsProps, "taker">) {
  const card = useQuestionAnswers(asked)
  useImperativeHandle(taker, () => ({ take: card.onGoOn }))
  return <QuestionCard {...card} />
}
