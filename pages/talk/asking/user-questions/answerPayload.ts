import type { AskUserQuestion } from "#shared/records/task-callbacks/index.ts"
import type { AnswerProgress } from "../../composer/index.ts"
import type { PendingQuestion } from "./PendingQuestion.ts"

/** One text, or the options that were picked. */
export type QuestionAnswer = string | readonly string[]

/** What the assistant gets for one question. */
export interface AnswerRecord {
  readonly question: string
  readonly answer: string
  readonly selected?: readonly string[]
}

export function buildAnswerPayload(
  { question, options }: AskUserQuestion,
  answer: QuestionAnswer
): AnswerRecord {
  if (typeof answer !== "string") {
    return { question, answer: answer.join(", "), selected: [...answer] }
  }
  return { question, answer, ...(options.includes(answer) && { selected: [answer] }) }
}

/** How the questions were answered, taken together. */
export function getQuestionAnswerType(
  { questions }: PendingQuestion,
  answers: readonly QuestionAnswer[]
): "typed" | "multi_select" | "option" {
  const isTyped = questions.some(({ options }, index) =>
    [answers[index] ?? []].flat().some((text) => !options.includes(text))
  )
  if (isTyped) return "typed"
  return questions.some(({ multiSelect }) => multiSelect) ? "multi_select" : "option"
}

/** The answers of a complete progress. Picked options stay apart where several could be picked. */
export const readAnswers = (
  { questions }: PendingQuestion,
  { answers, selections }: AnswerProgress
): readonly QuestionAnswer[] =>
  questions.map(({ multiSelect }, index) => {
    const answer = answers[index] ?? ""
    const selection = selections[index] ?? []
    return multiSelect && selection.length > 0 && answer === selection.join(", ")
      ? selection
      : answer
  })
