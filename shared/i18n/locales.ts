/**
 * The languages of the app, in the order in which people choose from them. A new one joins them when none of its texts
 * is missing: nobody likes a mixture.
 */
export const LOCALES = [
  "en",
  "fr",
  "de",
  "es",
  "pl",
  "it",
  "pt-BR",
  "ar",
  "nl",
  "uk",
  "ko"
] as const

export type Locale = (typeof LOCALES)[number]

export const DEFAULT_LOCALE: Locale = "en"

export function isLocale(locale: string): locale is Locale {
  return (LOCALES as readonly string[]).includes(locale)
}

/** Where the text of a language begins: "rtl" begins on the right. */
export function getDirection(locale: string): "ltr" | "rtl" {
  return locale === "ar" ? "rtl" : "ltr"
}

/** The app's language for the tag of a person's language: "de" for "de-CH", English for "sv". */
export function getNormalizedLocale(tag: string): Locale {
  const language = tag.toLowerCase().split(/[-_]/)[0]
  return LOCALES.find((locale) => locale.split("-")[0] === language) ?? DEFAULT_LOCALE
}
