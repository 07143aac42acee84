import { type ILocales, LocaleType } from "@univerjs/core"
import { mergeMessages, type Messages } from "#shared/i18n/messages.ts"

/** What functions are called in a language, in capitals, and in English. */
export type FunctionNames = Readonly<Record<string, string>>

interface GridLocale {
  readonly name: LocaleType
  readonly load: () => Promise<{ readonly default: object }>
}

const english: GridLocale = {
  name: LocaleType.EN_US,
  load: () => import("@univerjs/preset-sheets-core/locales/en-US")
}

/** Of a language that the grid doesn't have. What our words lack stays English, such as the help of functions. */
const withOurWords = (load: () => Promise<{ readonly default: Messages }>): GridLocale => ({
  // The grid knows no names of other languages.
  name: english.name,
  async load() {
    const [theirs, ours] = await Promise.all([english.load(), load()])
    return { default: mergeMessages(theirs.default as Messages, ours.default) }
  }
})

const locales: Readonly<Record<string, GridLocale>> = {
  en: english,
  fr: { name: LocaleType.FR_FR, load: () => import("@univerjs/preset-sheets-core/locales/fr-FR") },
  de: { name: LocaleType.DE_DE, load: () => import("@univerjs/preset-sheets-core/locales/de-DE") },
  es: { name: LocaleType.ES_ES, load: () => import("@univerjs/preset-sheets-core/locales/es-ES") },
  pl: { name: LocaleType.PL_PL, load: () => import("@univerjs/preset-sheets-core/locales/pl-PL") },
  it: { name: LocaleType.IT_IT, load: () => import("@univerjs/preset-sheets-core/locales/it-IT") },
  "pt-BR": {
    name: LocaleType.PT_BR,
    load: () => import("@univerjs/preset-sheets-core/locales/pt-BR")
  },
  ar: { name: LocaleType.AR_SA, load: () => import("@univerjs/preset-sheets-core/locales/ar-SA") },
  nl: withOurWords(() => import("./words/gridWords.nl.json")),
  uk: withOurWords(() => import("./words/gridWords.uk.json")),
  ko: { name: LocaleType.KO_KR, load: () => import("@univerjs/preset-sheets-core/locales/ko-KR") }
}

/** Others call functions as English does. */
const functionNames: Readonly<Record<string, () => Promise<{ readonly default: FunctionNames }>>> =
  {
    fr: () => import("./words/functionNames.fr.json"),
    de: () => import("./words/functionNames.de.json"),
    es: () => import("./words/functionNames.es.json"),
    pl: () => import("./words/functionNames.pl.json"),
    it: () => import("./words/functionNames.it.json"),
    "pt-BR": () => import("./words/functionNames.pt-BR.json"),
    nl: () => import("./words/functionNames.nl.json")
  }

export interface UniverWords {
  readonly locale: LocaleType
  readonly locales: ILocales
  readonly functionNames: FunctionNames
}

/** The grid's own words in the person's language. */
export async function loadUniverLocale(locale: string): Promise<UniverWords> {
  const { name, load } = locales[locale] ?? english
  const [loaded, names] = await Promise.all([load(), functionNames[locale]?.()])
  const words = loaded.default as { readonly ui: { readonly ribbon: object } }
  // The bar with the buttons looks for its own name there.
  const { ribbon } = words.ui
  return {
    locale: name,
    locales: { [name]: { ...words, ribbon } } as unknown as ILocales,
    functionNames: names?.default ?? {}
  }
}
