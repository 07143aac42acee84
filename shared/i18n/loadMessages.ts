import english from "./catalogues/en.ts"
import { desktopTranslations } from "./catalogues/translations.ts"
import { mergeMessages, type Messages, type Translations } from "./messages.ts"

/** Loads the texts of the main process and of small pages. */
export const loadMessages = createLoadTranslations(english, desktopTranslations)

/** Loads the texts of a language once; English stands in for those that it lacks. */
export function createLoadTranslations(
  english: Messages,
  translations: Translations
): (locale: string) => Promise<Messages> {
  const loaded = new Map([["en", english]])
  return async (locale) => {
    const known = loaded.get(locale)
    if (known) return known
    const translation = Object.hasOwn(translations, locale) ? await translations[locale]?.() : {}
    const messages = mergeMessages(english, translation ?? {})
    loaded.set(locale, messages)
    return messages
  }
}
