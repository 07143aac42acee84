import { recordAnswer, toggleSelection, type AnswerProgress } from "../../composer/index.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"

/**
 * The progress with an answer to the current question, made of what was typed and picked. Null when that
 * is nothing.
 */
export function answerCurrentQuestion(
  { questions }: PendingQuestion,
  progress: AnswerProgress,
  typed: string
): AnswerProgress | null {
  const { currentIndex: index, answers, selections } = progress
  const { options, multiSelect } = questions[index]!
  if (multiSelect) {
    const picked = (selections[index] ?? []).filter((option) => options.includes(option))
    const all = typed ? [...picked, typed] : picked
    return all.length > 0 ? recordAnswer(progress, index, all.join(", "), all) : null
  }
  if (typed) return recordAnswer(progress, index, typed, [])
  const known = answers[index]
  return known ? recordAnswer(progress, index, known) : null
}

/** One option of the current question. Where only one can be picked that is the answer. */
export function pickOption(
  { questions }: PendingQuestion,
  progress: AnswerProgress,
  option: string
): AnswerProgress {
  const { currentIndex: index } = progress
  if (!questions[index]?.multiSelect) return recordAnswer(progress, index, option, [option])
  const toggled = toggleSelection(progress, index, option)
  return toggled.answers[index] === "" ? withoutAnswer(toggled) : toggled
}

export const withoutAnswer = (progress: AnswerProgress): AnswerProgress => ({
  ...progress,
  answers: progress.answers.with(progress.currentIndex, null)
})

/** Whether all other questions have their answers. */
export const isLastOpen = ({ answers, currentIndex }: AnswerProgress): boolean =>
  answers.every((answer, index) => index === currentIndex || answer !== null)
