import { useTranslations } from "../../../base/i18n/index.ts"

/** All that is said about asks. What tells of one takes it last. */
export const useAskTexts = () => useTranslations("Bots.asks")

export type AskTexts = ReturnType<typeof useAskTexts>
