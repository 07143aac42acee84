import english from "./catalogues/en.ts"
import { desktopTranslations } from "./catalogues/translations.ts"
import { createLoadTranslations, finishedOf } from "./createLoadTranslations.ts"

/** Loads the texts of the main process and of small pages. */
export const loadMessages = createLoadTranslations(
  async () => english,
  finishedOf(desktopTranslations)
)
