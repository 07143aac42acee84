import type { Page } from "playwright"
import { mergeMessages, type Messages } from "#shared/i18n/messages.ts"
import english from "../../../pages/catalogues/en.ts"
import modules from "../../../pages/catalogues/modules.ts"
import { appTranslations } from "../../../pages/catalogues/translations.ts"
import { Phrasebook } from "./Phrasebook.ts"

/** In journeys the app speaks English, whatever the machine does. `JOURNEY_LANGUAGE=de` has them in German. */
const language = process.env["JOURNEY_LANGUAGE"]

export const languageEnvironment = {
  LC_ALL: "",
  LC_MESSAGES: language ? `${language.replace("-", "_")}.UTF-8` : "",
  // Every machine has this one.
  LANG: "C.UTF-8"
}

const translation = language ? await appTranslations[language]?.() : undefined
const phrasebook = new Phrasebook(mergeMessages(english, modules), translation ?? {})

/** What fits the English words in the app's language: for what a journey reads by itself. */
export const say = (words: string): RegExp => new RegExp(phrasebook.find(words).source)

/** What somebody types who looks for this text of the catalogue, such as "menu.edit.copy". Null in English. */
export function translationOf(key: string): string | null {
  const text = key
    .split(".")
    .reduce<Messages | string | undefined>(
      (group, name) => (typeof group === "object" ? group[name] : undefined),
      translation
    )
  return typeof text === "string" ? text : null
}

type Finder = (this: unknown, first: unknown, options?: FindOptions) => unknown
interface FindOptions {
  readonly exact?: boolean
  readonly name?: unknown
  readonly hasText?: unknown
}

const byText = (find: Finder): Finder =>
  function (words, options) {
    return find.call(this, translate(words, options?.exact), options)
  }

const byName = (find: Finder): Finder =>
  function (role, options) {
    const name = translate(options?.name, options?.exact)
    return find.call(this, role, { ...options, name })
  }

const byFilter = (find: Finder): Finder =>
  function (options) {
    const hasText = translate((options as FindOptions).hasText)
    return find.call(this, { ...(options as FindOptions), hasText })
  }

/** By the names of Playwright's own. */
const finders = {
  getByRole: byName,
  getByText: byText,
  getByLabel: byText,
  getByPlaceholder: byText,
  getByTitle: byText,
  getByAltText: byText,
  filter: byFilter
}

const taught = new WeakSet<object>()

/** From here on all pages understand the English names that journeys find things by. */
export function teachLanguage(page: Page): void {
  if (!translation) return
  for (const example of [page.mainFrame(), page.locator("body"), page.frameLocator("iframe")]) {
    const kind = Object.getPrototypeOf(example) as Record<string, Finder | undefined>
    if (taught.has(kind)) continue
    taught.add(kind)
    for (const [name, teach] of Object.entries(finders)) {
      const find = kind[name]
      if (find) kind[name] = teach(find)
    }
  }
}

function translate(words: unknown, isWhole?: boolean): unknown {
  if (typeof words === "string") return phrasebook.find(words, isWhole)
  return words instanceof RegExp ? translatePattern(words) : words
}

/** The words of a pattern, and what may stand between them. One that is more than that stays as it is. */
function translatePattern(pattern: RegExp): RegExp {
  const [, start = "", middle = "", end = ""] = /^(\^?)(.*?)(\$?)$/s.exec(pattern.source) ?? []
  const parts = middle.split(".*")
  if (parts.some((part) => /[$()*+.?[\]^{|}]|\\\w/.test(part.replaceAll(/\\\W/g, "")))) {
    return pattern
  }
  const translated = parts.map((part) => {
    const words = part.replaceAll(/\\(\W)/g, "$1")
    return words && `(?:${phrasebook.find(words).source})`
  })
  return new RegExp(`${start}${translated.join("[^]*")}${end}`, pattern.flags)
}
