import english from "./catalogues/en.ts"
import { desktopTranslations } from "./catalogues/translations.ts"
import { FINISHED_LOCALES } from "./locales.ts"
import { mergeMessages, type Messages, type Translations } from "./messages.ts"

/** Loads the texts of the main process and of small pages. */
export const loadMessages = createLoadTranslations(
  async () => english,
  finishedOf(desktopTranslations)
)

/** Nobody sees a part of a language that is still being written. */
export function finishedOf(translations: Translations): Translations {
  return Object.fromEntries(Object.entries(translations).filter(([locale]) => isFinished(locale)))
}

const isFinished = (locale: string): boolean => FINISHED_LOCALES.some((own) => own === locale)

/** Loads the texts of a language once; English stands in for those that it lacks. */
export function createLoadTranslations(
  loadEnglish: () => Promise<Messages>,
  translations: Translations
): (locale: string) => Promise<Messages> {
  const loaded = new Map<string, Messages>()
  return async (locale) => {
    const known = loaded.get(locale)
    if (known) return known
    const english = await loadEnglish()
    if (locale === "en") return english
    const translation = Object.hasOwn(translations, locale) ? await translations[locale]?.() : {}
    const messages = mergeMessages(english, translation ?? {})
    loaded.set(locale, messages)
    return messages
  }
}
