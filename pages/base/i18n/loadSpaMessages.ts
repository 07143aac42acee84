import { createLoadTranslations } from "#shared/i18n/createLoadTranslations.ts"
import { getNormalizedLocale } from "#shared/i18n/locales.ts"
import { appTranslations } from "../../catalogues/translations.ts"
import "./useI18nState.ts"

/** A fifth of the first scripts, if it were among them. So it is on its way while those begin. */
const english = import("../../catalogues/en.ts")
void bringTranslation()

/** The same for the user's language. Who loads it in earnest hears why it doesn't come. */
async function bringTranslation(): Promise<void> {
  try {
    const { __I18N__: bridge } = window
    await appTranslations[getNormalizedLocale(await bridge.getLocale())]?.()
  } catch {}
}

/** Loads all texts of the app in a language. */
export const loadSpaMessages = createLoadTranslations(
  async () => (await english).default,
  appTranslations
)
