import type { TaskCallbackResult } from "#shared/records/chat/index.ts"
import { normalizeAskUserQuestions } from "#shared/records/task-callbacks/index.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"

export interface QuestionAnswer {
  readonly question: string
  /** None while nobody has answered. */
  readonly answer?: string | undefined
}

/** What the assistant has asked, each with what the user said to it. */
export function readQuestionAnswers(
  input: { readonly questions?: unknown },
  result: TaskCallbackResult
): readonly QuestionAnswer[] {
  const answers = result.status === "submitted" ? readAnswers(result.value) : []
  return normalizeAskUserQuestions(input.questions).map(({ question }, index) => ({
    question,
    answer: answers[index]
  }))
}

/** The answers stand in the order of their questions. */
function readAnswers(value: unknown): readonly (string | undefined)[] {
  const records = isObject(value) && "answers" in value ? value["answers"] : value
  if (!Array.isArray(records)) return []
  return records.map((record: unknown) => {
    const answer = isObject(record) ? record["answer"] : record
    return typeof answer === "string" && answer.trim() ? answer : undefined
  })
}
