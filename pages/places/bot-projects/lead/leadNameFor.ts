/** What a sentence says about the bot that will lead the project. */
export interface LeadPreview {
  readonly name: string
  readonly emoji: string
  readonly description: string | null
}

interface NameRow {
  readonly pattern: RegExp
  readonly name: string
  readonly emoji: string
}

/** The words of one language. */
export interface LeadWords {
  readonly COUNTRIES: readonly NameRow[]
  readonly TOPICS: readonly NameRow[]
  /** An opening verb, with the space after it. */
  readonly LEADING_VERB: RegExp
  readonly ARTICLE: RegExp
  /** Words that may not open or close a name. */
  readonly EDGE_WORDS: RegExp
  readonly DEADLINE: RegExp
  readonly defaultName: string
  readonly projectWord: string
  readonly ofCountry: (country: string, topic: string) => string
}

const MAX_NAME_LENGTH = 24
const NAME_WORDS = 3
const DEFAULT_EMOJI = "✨"

/** `provisionalName` is what the project would be called after its whole first clause. */
export function leadNameFor(
  sentence: string,
  provisionalName: string | null,
  words: LeadWords
): LeadPreview {
  const country = words.COUNTRIES.find(({ pattern }) => pattern.test(sentence))
  const topic = words.TOPICS.find(({ pattern }) => pattern.test(sentence))
  const core = coreOf(sentence, words).split(" ").slice(0, NAME_WORDS).join(" ")
  const name = country
    ? words.ofCountry(country.name, topic?.name ?? words.projectWord)
    : capWords(core, MAX_NAME_LENGTH, words) || words.defaultName
  return {
    name,
    emoji: country?.emoji ?? topic?.emoji ?? DEFAULT_EMOJI,
    description: deadlineOf(sentence, words) ?? (provisionalName === name ? null : provisionalName)
  }
}

const coreOf = (sentence: string, { LEADING_VERB, ARTICLE }: LeadWords): string =>
  sentence
    .trim()
    .split(/[.,;:!?]+(?=\s|$)|\n/)[0]!
    .replace(LEADING_VERB, "")
    .replace(ARTICLE, "")
    .trim()

/** As many words as fit, without those that belong to others. */
export function capWords(
  text: string,
  max: number,
  { EDGE_WORDS }: Pick<LeadWords, "EDGE_WORDS">
): string {
  let taken = ""
  for (const word of text.split(" ")) {
    const longer = taken === "" ? word : `${taken} ${word}`
    if (longer.length > max) break
    taken = longer
  }
  for (let last = ""; last !== taken;) {
    last = taken
    taken = taken.replace(EDGE_WORDS, "").trim()
  }
  const [first = "", second = ""] = taken
  // "iPhone" is written as it is.
  return first === "" || /\p{Lu}/u.test(second) ? taken : first.toUpperCase() + taken.slice(1)
}

function deadlineOf(sentence: string, { DEADLINE }: LeadWords): string | null {
  const found = DEADLINE.exec(sentence)?.[0].trim()
  return found ? found[0]!.toUpperCase() + found.slice(1) : null
}
