import { createLoadTranslations } from "#shared/i18n/createLoadTranslations.ts"
import { appTranslations } from "../../catalogues/translations.ts"

/** A fifth of the first scripts, if it were among them. So it is on its way while those begin. */
const english = import("../../catalogues/en.ts")

/** Loads all texts of the app in a language. */
export const loadSpaMessages = createLoadTranslations(
  async () => (await english).default,
  appTranslations
)
