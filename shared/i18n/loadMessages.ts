import english from "./catalogues/en.ts"
import { desktopTranslations } from "./catalogues/translations.ts"
import { createLoadTranslations } from "./createLoadTranslations.ts"

/** Loads the texts of the main process and of small pages. */
export const loadMessages = createLoadTranslations(async () => english, desktopTranslations)
