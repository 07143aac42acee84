export { getDirection } from "#shared/i18n/locales.ts"
export {
  useFormatter,
  useLocale,
  useMessages,
  useNow,
  useTimeZone,
  useTranslations
} from "use-intl"
export { EnglishTexts } from "./EnglishTexts.tsx"
export { I18nProvider } from "./I18nProvider.tsx"
export { listSomeNames } from "./listSomeNames.ts"
export { loadSpaMessages } from "./loadSpaMessages.ts"
export { TranslationProvider } from "./TranslationProvider.tsx"
export { useI18nState } from "./useI18nState.ts"
export type { I18nState } from "./useI18nState.ts"
export { useFormatFileSize } from "./useFormatFileSize.ts"
