import { mergeMessages, type Messages, type Translations } from "./messages.ts"

/** Loads the texts of a language once; English stands in for those that it lacks. */
export function createLoadTranslations(
  loadEnglish: () => Promise<Messages>,
  translations: Translations
): (locale: string) => Promise<Messages> {
  const loaded = new Map<string, Messages>()
  return async (locale) => {
    const known = loaded.get(locale)
    if (known) return known
    if (locale === "en") return loadEnglish()
    const [english, translation = {}] = await Promise.all([
      loadEnglish(),
      Object.hasOwn(translations, locale) ? translations[locale]?.() : {}
    ])
    const messages = mergeMessages(english, translation)
    loaded.set(locale, messages)
    return messages
  }
}
