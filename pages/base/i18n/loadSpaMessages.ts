import english from "../../catalogues/en.app.ts"
import { appTranslations } from "#shared/i18n/catalogues/translations.ts"
import { createLoadTranslations } from "#shared/i18n/loadMessages.ts"

/** Loads all texts of the app in a language. */
export const loadSpaMessages = createLoadTranslations(english, appTranslations)
