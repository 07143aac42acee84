/*
 * Makes, checks and reads the draft of questions that are only partly answered. A draft carries
 * the callback's id and the question texts, so that a stored one can be matched to what is pending
 * before its progress is used. What was typed is kept apart from the chosen answers, and wins over
 * them when the composer is filled.
 */
import { z } from "zod"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import {
  type EditorContent,
  type AnswerProgress,
  editorContentSchema,
  isBlank
} from "../../composer/index.ts"
import { getQuestionTexts, type PendingQuestion } from "./PendingQuestion.ts"

/** What the composer held for one question; null for nothing. */
export type TypedAnswer = EditorContent | null

/** What was answered so far to questions that still wait. */
export interface AskUserQuestionDraft {
  readonly callbackId: string
  readonly questions: readonly string[]
  readonly progress: AnswerProgress
  /** By question. Absent when nothing was typed. */
  readonly typed?: readonly TypedAnswer[]
}

/**
 * Checks the shape only; whether the lists fit the questions is up to getAskUserQuestionDraftFor.
 */
export const askUserQuestionDraftSchema: z.ZodType<AskUserQuestionDraft> = z.object({
  callbackId: z.string(),
  questions: z.array(z.string()),
  progress: z.object({
    currentIndex: z.int().nonnegative(),
    answers: z.array(z.string().nullable()),
    selections: z.array(z.array(z.string()))
  }),
  typed: z.array(editorContentSchema.nullable()).exactOptional()
})

/** The draft, when it belongs to exactly these questions. */
export function getAskUserQuestionDraftFor(
  draft: AskUserQuestionDraft | null | undefined,
  pending: PendingQuestion
): AskUserQuestionDraft | null {
  if (!draft || draft.callbackId !== pending.callbackId) return null
  const count = pending.questions.length
  const { answers, selections } = draft.progress
  // For three questions, a draft with two answers is refused, since both lists are read by the
  // question's index.
  const isWhole = answers.length === count && selections.length === count
  return isWhole && isEqual(draft.questions, getQuestionTexts(pending)) ? draft : null
}

export function makeAskUserQuestionDraft(
  pending: PendingQuestion,
  progress: AnswerProgress,
  typedAnswers: readonly TypedAnswer[] = []
): AskUserQuestionDraft {
  // Runs over the questions, so the list has one entry for each: missing or empty ones become
  // null, surplus ones fall away.
  const typed = pending.questions.map((_, index) => {
    const answer = typedAnswers[index]
    return answer && answer.length > 0 ? answer : null
  })
  // Spreading false adds nothing, so `typed` is absent, not undefined, when every entry is null.
  return {
    callbackId: pending.callbackId,
    questions: getQuestionTexts(pending),
    progress,
    ...(typed.some(Boolean) && { typed })
  }
}

/** What the composer shows for the current question. */
export function getAnswerShown(
  { questions }: PendingQuestion,
  draft: AskUserQuestionDraft | null,
  { currentIndex, answers }: AnswerProgress
): EditorContent {
  const typed = draft?.typed?.[currentIndex]
  if (typed) return typed
  const question = questions[currentIndex]
  const answer = answers[currentIndex]
  // With the options "Red" and "Blue", the answer "Green" was the user's own and goes back into
  // the composer. "Red" is an option, so the composer stays empty, as it does for multiple choice.
  const isOwn = answer && question && !question.multiSelect && !question.options.includes(answer)
  return isOwn ? [{ type: "text", content: answer }] : []
}

/** The list with one entry set, or taken out. */
export const withTypedAnswer = (
  typed: readonly TypedAnswer[] | undefined,
  index: number,
  content: TypedAnswer
): readonly TypedAnswer[] => {
  // Works on a copy and fills it up first, as `with` throws for an index beyond the end. Index 2
  // in an absent list gives three nulls, and then the third is set.
  const next = [...(typed ?? [])]
  while (next.length <= index) next.push(null)
  return next.with(index, content && !isBlank(content) ? content : null)
}
