interface AskUserQuestion {
  readonly options: readonly string[]
  /** One for each option. */
  readonly recommendedOptions?: readonly boolean[] | undefined
}

const separator = String.raw`[:,.\-–—]`
const leadingMarker = new RegExp(
  String.raw`^(?:\(recommended\)\s*(?:${separator}\s*)?|recommended\s*${separator}\s*)`,
  "i"
)
// Without the space before it, which whoever uses it trims: a long line of blanks would take for ever.
const trailingMarker = /\(recommended\)\s*\.*$/i

/** People answer with the option's own words, without its mark. */
export function resolveAskUserQuestionOptionAnswer(
  question: AskUserQuestion | undefined,
  answer: string
): string {
  const words = answer.trim()
  if (!question || words === "" || question.options.includes(words)) return answer
  const meant = question.options.filter(
    (label, place) =>
      question.recommendedOptions?.[place] && stripRecommendedOptionLabel(label) === words
  )
  return meant.length === 1 ? meant[0]! : answer
}

export const stripRecommendedOptionLabel = (label: string): string =>
  label.trim().replace(leadingMarker, "").replace(trailingMarker, "").trim()

/** The page marks a recommended option itself. */
export function stripRecommendedOptionDescription(
  description: string | null | undefined
): string | undefined {
  const text = description?.trim()
  if (!text || /^(?:recommended|\(recommended\))[\s.]*$/i.test(text)) return undefined
  const own = text.replace(leadingMarker, "")
  const rest = own.replace(trailingMarker, "").trim()
  if (rest === "") return undefined
  return own === text ? rest : capitalizeSentenceStart(rest)
}

const capitalizeSentenceStart = (text: string): string =>
  text.charAt(0).toLocaleUpperCase() + text.slice(1)
