/*
 * Adapts the questions of an agent for display and typed answers for sending. Both functions read
 * the questions through the same schema and return copies where they change something, so the
 * callback keeps its original wording for the later match.
 */
import { UserQuestionsSchema, type CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import {
  resolveAskUserQuestionOptionAnswer,
  stripRecommendedOptionDescription
} from "../session-records/index.ts"

/**
 * Input that does not fit the schema counts as having no questions instead of throwing.
 */
const readQuestions = ({ input }: Pick<ChunkOf<"task_callback">, "input">) =>
  UserQuestionsSchema.safeParse(input).data?.questions ?? []

/** The page marks recommended options itself, and needs no words for it below them. */
export function withOwnDescriptions(callback: ChunkOf<"task_callback">): ChunkOf<"task_callback"> {
  if (callback.callbackName !== "ask_user_question") return callback
  const questions = readQuestions(callback)
  if (!questions.some(({ optionDescriptions }) => optionDescriptions)) return callback
  const own = questions.map((question) => {
    // Null fills the place of a description with nothing left, since descriptions belong to
    // options by index.
    const optionDescriptions = question.optionDescriptions?.map(
      (description) => stripRecommendedOptionDescription(description) ?? null
    )
    return Object.assign({}, question, { optionDescriptions })
  })
  return { ...callback, input: { ...callback.input, questions: own } }
}

/** Who types a recommended option without its mark means that option. */
export function resolveTypedAnswers(
  answer: CallbackAnswer,
  callback: Pick<ChunkOf<"task_callback">, "input"> | undefined
): CallbackAnswer {
  if (!("answers" in answer) || !callback) return answer
  const questions = readQuestions(callback)
  const answers = answer.answers.map((one) => {
    // Matches by the exact text, so of two equal questions the first one is used for both.
    const question = questions.find((asked) => asked.question === one.question)
    return one.selected
      ? one
      : { ...one, answer: resolveAskUserQuestionOptionAnswer(question, one.answer) }
  })
  return { ...answer, answers }
}
