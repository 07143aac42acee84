import { isObject } from "../tool-calls/index.ts"

export interface AskUserQuestion {
  readonly question: string
  /** What explains it. */
  readonly context?: string | undefined
  readonly options: readonly string[]
  /** Several options can be picked. */
  readonly multiSelect?: boolean | undefined
  readonly prefill?: string | undefined
}

/** The questions that a model wrote, without those that ask nothing. */
export function normalizeAskUserQuestions(questions: unknown): readonly AskUserQuestion[] {
  if (!Array.isArray(questions)) return []
  return questions.flatMap((entry: unknown) => {
    if (!isObject(entry)) return []
    const { question, context, options, multiSelect, prefill } = entry
    if (typeof question !== "string" || question === "") return []
    const explanation = typeof context === "string" ? context.trim() : ""
    return {
      question,
      ...(explanation && { context: explanation }),
      options: Array.isArray(options) ? options.filter((option) => typeof option === "string") : [],
      ...(multiSelect === true && { multiSelect }),
      ...(typeof prefill === "string" && { prefill })
    }
  })
}
