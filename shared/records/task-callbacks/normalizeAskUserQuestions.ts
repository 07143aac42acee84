/*
 * Turns whatever a model wrote as its questions into a list with known types, dropping what does
 * not fit instead of throwing. pendingTaskCallbacks.ts counts the result: a question callback from
 * which nothing is left here does not count as one that the message waits for.
 */
import { isObject } from "../tool-calls/index.ts"

export interface AskUserQuestion {
  readonly question: string
  /** What explains it. */
  readonly context?: string | undefined
  readonly options: readonly string[]
  /** One for each option, like `recommendedOptions`. */
  readonly optionDescriptions?: readonly (string | undefined)[] | undefined
  readonly recommendedOptions?: readonly boolean[] | undefined
  /** Several options can be picked. */
  readonly multiSelect?: boolean | undefined
  readonly prefill?: string | undefined
}

/** The questions that a model wrote, without those that ask nothing. */
export function normalizeAskUserQuestions(questions: unknown): readonly AskUserQuestion[] {
  if (!Array.isArray(questions)) return []
  // With flatMap an empty array drops the entry, and an object stays as one question.
  return questions.flatMap((entry: unknown) => {
    if (!isObject(entry)) return []
    const { question, context, multiSelect, prefill } = entry
    if (typeof question !== "string" || question === "") return []
    const explanation = typeof context === "string" ? context.trim() : ""
    // Spreading false or "" adds no key, so absent fields are really absent. An empty `prefill` is
    // kept, as only its type is checked.
    return {
      question,
      ...(explanation && { context: explanation }),
      ...normalizeOptions(entry),
      ...(multiSelect === true && { multiSelect }),
      ...(typeof prefill === "string" && { prefill })
    }
  })
}

/** What belongs to an option stays with it when one before it is no text. */
function normalizeOptions({
  options,
  optionDescriptions,
  recommendedOptions
}: Readonly<Record<string, unknown>>): Pick<
  AskUserQuestion,
  "options" | "optionDescriptions" | "recommendedOptions"
> {
  // A list that is missing or no array becomes an empty one, and reading past its end gives
  // undefined: no description, not recommended.
  const [labels, descriptions, recommended] = [options, optionDescriptions, recommendedOptions].map(
    (list): readonly unknown[] => (Array.isArray(list) ? list : [])
  )
  // Options ["A", 7, "C"] with recommendations [false, true, true] give "A", "C" and [false,
  // true].
  const known = labels!.flatMap((label, place) => {
    const description = descriptions![place]
    return typeof label === "string"
      ? {
          label,
          description: typeof description === "string" && description ? description : undefined,
          isRecommended: recommended![place] === true
        }
      : []
  })
  // Descriptions ["", "x"] become [undefined, "x"]; if none has words, the key is left out.
  return {
    options: known.map(({ label }) => label),
    ...(known.some(({ description }) => description) && {
      optionDescriptions: known.map(({ description }) => description)
    }),
    ...(known.some(({ isRecommended }) => isRecommended) && {
      recommendedOptions: known.map(({ isRecommended }) => isRecommended)
    })
  }
}
