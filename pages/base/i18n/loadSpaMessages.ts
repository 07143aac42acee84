import { createLoadTranslations } from "#shared/i18n/loadMessages.ts"
import { LOCALES } from "#shared/i18n/locales.ts"
import english from "../../catalogues/en.ts"
import { appTranslations } from "../../catalogues/translations.ts"

/** Loads all texts of the app in a language. */
export const loadSpaMessages = createLoadTranslations(english, appTranslations)

/** The languages that have texts of their own. */
export const writtenLocales = LOCALES.filter(
  (locale) => locale === "en" || locale in appTranslations
)
