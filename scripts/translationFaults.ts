import compile from "icu-minify/compile"
import type { Messages } from "#shared/i18n/messages.ts"

/** How far the texts of one language have come. */
export interface TranslationReport {
  readonly translated: number
  /** By their keys. */
  readonly missing: readonly string[]
  /** What people would see go wrong. */
  readonly faults: readonly string[]
  /** Left as they are in English, maybe on purpose. */
  readonly unchanged: readonly string[]
}

/** Compares the texts of one language with the English ones. */
export function checkTranslation(
  locale: string,
  english: Messages,
  translation: Messages
): TranslationReport {
  const original = new Map(listTexts(english))
  const translated = new Map(listTexts(translation))
  const faults: string[] = []
  for (const [key, text] of translated) {
    const source = original.get(key)
    if (source === undefined) faults.push(`${key}: English has no such text`)
    else faults.push(...compareTexts(locale, source, text).map((fault) => `${key}: ${fault}`))
  }
  return {
    translated: translated.size,
    missing: [...original.keys()].filter((key) => !translated.has(key)),
    faults,
    unchanged: [...translated].flatMap(([key, text]) =>
      text === original.get(key) && /\p{L}{4}/u.test(text) ? [key] : []
    )
  }
}

/** In the name of a menu. */
const accessKey = /&\p{L}/u

function compareTexts(locale: string, source: string, text: string): readonly string[] {
  // It begins a quotation, which shows arguments as they are written.
  if (text.includes("'")) return ["write ’ in place of '"]
  if (accessKey.test(source) && !accessKey.test(text)) {
    return ["write & before the letter that opens it"]
  }
  let own: Shape
  try {
    own = shapeOf(text)
  } catch (error) {
    return [`can't be read: ${String(error)}`]
  }
  const expected = shapeOf(source)
  const { pluralCategories: plurals } = new Intl.PluralRules(locale).resolvedOptions()
  const { pluralCategories: ordinals } = new Intl.PluralRules(locale, {
    type: "ordinal"
  }).resolvedOptions()
  return [
    ...compareNames("lacks", expected.names, own.names),
    ...compareNames("has alone", own.names, expected.names),
    ...own.plurals.flatMap(({ name, isOrdinal, forms }) =>
      (isOrdinal ? ordinals : plurals)
        .filter((form) => !forms.has(form))
        .map((form) => `lacks the plural form “${form}” of {${name}}`)
    )
  ]
}

const compareNames = (what: string, all: ReadonlySet<string>, some: ReadonlySet<string>) =>
  [...all].filter((name) => !some.has(name)).map((name) => `${what} ${name}`)

/** What a text asks of whoever fills it in. */
interface Shape {
  /** Arguments, tags, and the cases that choose between texts. */
  readonly names: Set<string>
  readonly plurals: {
    readonly name: string
    readonly isOrdinal: boolean
    readonly forms: ReadonlySet<string>
  }[]
}

/** In a compiled text, what stands behind an argument's name. A tag has texts there, or 0 for "#". */
const kinds = { select: 1, plural: 2, ordinal: 3, number: 4, date: 5, time: 6 }

function shapeOf(text: string): Shape {
  const shape: Shape = { names: new Set(), plurals: [] }
  const visitAll = (nodes: unknown): void => {
    if (Array.isArray(nodes)) for (const node of nodes) visit(node)
  }
  const visit = (node: unknown): void => {
    if (!Array.isArray(node)) return
    const [name, kind, choices] = node as [string, unknown, Readonly<Record<string, unknown>>]
    if (node.length > 1 && !Object.values<unknown>(kinds).includes(kind)) {
      shape.names.add(`<${name}>`)
      visitAll(node.slice(1))
      return
    }
    shape.names.add(`{${name}}`)
    if (kind !== kinds.select && kind !== kinds.plural && kind !== kinds.ordinal) return
    const cases = Object.keys(choices)
    if (kind === kinds.select) for (const option of cases) shape.names.add(`{${name}} = ${option}`)
    else shape.plurals.push({ name, isOrdinal: kind === kinds.ordinal, forms: new Set(cases) })
    for (const choice of Object.values(choices)) visitAll(choice)
  }
  visitAll(compile(text))
  return shape
}

function listTexts(messages: Messages, path: readonly string[] = []): [string, string][] {
  return Object.entries(messages).flatMap(([key, value]) => {
    const own = [...path, key]
    return typeof value === "string"
      ? ([[own.join("."), value]] satisfies [string, string][])
      : listTexts(value, own)
  })
}
