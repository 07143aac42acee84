import { type ILocales, LocaleType } from "@univerjs/core"

interface GridLocale {
  readonly name: LocaleType
  readonly load: () => Promise<{ readonly default: object }>
}

const english: GridLocale = {
  name: LocaleType.EN_US,
  load: () => import("@univerjs/preset-sheets-core/locales/en-US")
}

/** Languages that the grid speaks. It is English in the others. */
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
  ko: { name: LocaleType.KO_KR, load: () => import("@univerjs/preset-sheets-core/locales/ko-KR") }
}

export interface UniverWords {
  readonly locale: LocaleType
  readonly locales: ILocales
}

/** The grid's own words in the person's language. */
export async function loadUniverLocale(locale: string): Promise<UniverWords> {
  const { name, load } = locales[locale] ?? english
  return { locale: name, locales: { [name]: (await load()).default } as ILocales }
}
