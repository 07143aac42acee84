import type { PromptSuggestion } from "#shared/service/chat.ts"
import type { AnswerWriter } from "../answers/AnswerWriter.ts"
import type { GivenAnswer } from "../takeCallbackAnswers.ts"
import type { Wishes } from "../wishes.ts"

export interface Question {
  readonly text: string
  /** How many answers of the same scene the conversation already shows. */
  readonly earlier: number
  readonly wishes: Wishes
}

/** Something that the service knows how to answer. */
export interface Scene {
  readonly name: string
  /** Found in the questions that it answers. */
  readonly asksFor: RegExp
  /** Found in questions that go on with it, where it was answered last. */
  readonly goesOnWith?: RegExp
  /** What the chat is then called. */
  readonly title: string | ((question: string) => string)
  /** Offered to those who begin a chat. */
  readonly suggestion?: PromptSuggestion
  readonly answer: (answer: AnswerWriter, question: Question) => void
  /** What follows when the user has answered what the answer asked. */
  readonly goOn?: (answer: AnswerWriter, given: readonly GivenAnswer[]) => void
}
