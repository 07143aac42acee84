import { useTranslations } from "../../../../base/i18n/index.ts"

/** What the parts of a look are called. */
export const useLookTexts = () => useTranslations("Bots.looks")
