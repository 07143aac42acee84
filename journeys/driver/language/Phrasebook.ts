import type { Messages } from "#shared/i18n/messages.ts"
import { readTemplates, type Template } from "./readTemplates.ts"

interface Phrase {
  readonly english: Template
  readonly translations: readonly Template[]
}

/** Finds what the app says in another language for what it says in English. */
export class Phrasebook {
  readonly #phrases: readonly Phrase[]
  readonly #known = new Map<string, string>()

  constructor(english: Messages, translation: Messages) {
    this.#phrases = listPhrases(english, translation)
  }

  /**
   * What fits each text of the app that has the English words in it, as Playwright finds them: a part of a text
   * unless it `isWhole`. The words themselves fit, too: they may be those of a person or a file.
   */
  find(words: string, isWhole = false): RegExp {
    const key = `${isWhole}${words}`
    const source = this.#known.get(key) ?? this.#sourceOf(words, isWhole)
    this.#known.set(key, source)
    return isWhole ? new RegExp(`^\\s*(?:${source})\\s*$`) : new RegExp(source, "i")
  }

  #sourceOf(words: string, isWhole: boolean): string {
    const alternatives = [escape(words), ...this.#findFitting(words, isWhole)]
    // What a field is for, and what it holds.
    const [label = "", value] = words.split(/: ?(.*)/s)
    if (value !== undefined) {
      alternatives.push(`${this.#sourceOfValue(label)}: ?${this.#sourceOfValue(value)}`)
    }
    return [...new Set(alternatives)].join("|")
  }

  /** The more of the words a text has as its own, the surer it is meant. */
  #findFitting(words: string, isWhole: boolean): readonly string[] {
    const same = this.#findSame(words)
    if (same.length > 0) return same
    const longer = isWhole ? [] : this.#findLonger(words)
    return longer.length > 0 ? longer : this.#findFilled(words, isWhole)
  }

  /** Texts that say this once their places are filled. The words may end within the text unless they are whole. */
  #findFilled(words: string, isWhole: boolean): readonly string[] {
    let best = 1
    let found: string[] = []
    for (const { english, translations } of this.#phrases) {
      const [first] = english
      const isBegun =
        !isWhole &&
        english.length > 1 &&
        typeof first === "string" &&
        first.length > 8 &&
        words.startsWith(first)
      const letters = isBegun ? first.length : countLetters(english)
      if (letters < best || letters > words.length) continue
      const match = new RegExp(`^${sourceOf(english, () => "(.+?)")}$`, "s").exec(words)
      if (!match && !isBegun) continue
      if (letters > best) found = []
      best = letters
      const places = english.flatMap((piece) => (typeof piece === "string" ? [] : [piece.place]))
      const values = new Map(places.map((place, index) => [place, match?.[index + 1]]))
      const last = english.at(-1)
      const fill = (place: string): string => {
        const value = values.get(place)
        if (value === undefined) return anything
        const isOpen = !isWhole && typeof last === "object" && last.place === place
        return this.#sourceOfValue(value) + (isOpen ? anything : "")
      }
      found.push(...translations.map((template) => sourceOf(template, fill)))
    }
    return found
  }

  /** Texts without places that say just this. */
  #findSame(words: string): readonly string[] {
    return this.#translationsWhere((english) => english.length === 1 && english[0] === words).map(
      (template) => sourceOf(template, () => anything)
    )
  }

  /** Longer texts with these words in them. */
  #findLonger(words: string): readonly string[] {
    const part = words.trim().toLowerCase()
    return (
      this.#translationsWhere((english) =>
        english.some((piece) => typeof piece === "string" && piece.toLowerCase().includes(part))
      )
        // One that is nearly all places would fit anything.
        .filter((template) => countLetters(template) > 2)
        .map((template) => sourceOf(template, () => anything))
    )
  }

  #translationsWhere(isMeant: (english: Template) => boolean): readonly Template[] {
    return this.#phrases
      .filter(({ english }) => isMeant(english))
      .flatMap(({ translations }) => translations)
  }

  /** What stands in a place may be a text of the app, too. */
  #sourceOfValue(value: string): string {
    const same = this.#findSame(value)
    return same.length === 0 ? escape(value) : `(?:${[...same, escape(value)].join("|")})`
  }
}

const anything = "[^]*?"
/** What the app may put around a name. */
const isolation = String.raw`[\u2066-\u2069]*`

const countLetters = (template: Template): number =>
  template.reduce((sum, piece) => sum + (typeof piece === "string" ? piece.length : 0), 0)

function sourceOf(template: Template, fill: (place: string) => string): string {
  return template
    .map((piece) =>
      typeof piece === "string" ? escape(piece) : `${isolation}(?:${fill(piece.place)})${isolation}`
    )
    .join("")
}

const escape = (text: string): string => text.replaceAll(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`)

function listPhrases(english: Messages, translation: Messages): readonly Phrase[] {
  return Object.entries(english).flatMap(([key, text]): readonly Phrase[] => {
    const translated = translation[key]
    if (translated === undefined) return []
    if (typeof text !== "string") {
      return typeof translated === "string" ? [] : listPhrases(text, translated)
    }
    if (typeof translated !== "string") return []
    const translations = readTemplates(translated)
    return readTemplates(text).map((template) => ({ english: template, translations }))
  })
}
