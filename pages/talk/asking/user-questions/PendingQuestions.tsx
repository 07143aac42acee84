import { useImperativeHandle, type RefObject } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useAnswerDraft } from "../useAnswerDraft.ts"
import { askUserQuestionDraftSchema } from "./AskUserQuestionDraft.ts"
import { getQuestionTexts, type PendingQuestion } from "./PendingQuestion.ts"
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
  /** Who was cut off asks the same again, under other ids. What was answered until then still counts. */
  readonly mayAskAgain?: boolean
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** The questions that a message waits with, as far as they are answered. */
export function PendingQuestions({
  isTemporary,
  mayAskAgain = false,
  ...props
}: PendingQuestionsProps) {
  const { message, pending } = props
  const { callbackId } = pending
  const askKey = JSON.stringify([message.id, message.version, callbackId])
  const draftKey = mayAskAgain
    ? JSON.stringify([message.chatId, getQuestionTexts(pending)])
    : askKey
  const drafts = useAnswerDraft(draftKey, askUserQuestionDraftSchema, isTemporary)
  const readDraft = () => {
    const draft = drafts.readDraft()
    return draft && mayAskAgain ? { ...draft, callbackId } : draft
  }
  return (
    drafts.isLoaded && (
      <Questions key={askKey} {...props} askKey={askKey} drafts={{ ...drafts, readDraft }} />
    )
  )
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
