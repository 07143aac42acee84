import { useEffect, type ReactNode } from "react"
import {
  getDirection,
  loadSpaMessages,
  TranslationProvider,
  useI18nState
} from "../../../base/i18n/index.ts"

/** Shows nothing until the first texts are there, then follows the user's language. */
export function SpaI18nProvider({ children }: { readonly children: ReactNode }) {
  const { locale, messages } = useI18nState(loadSpaMessages)
  useEffect(() => {
    Object.assign(document.documentElement, { lang: locale, dir: getDirection(locale) })
  }, [locale])
  return (
    <TranslationProvider locale={locale} messages={messages}>
      {children}
    </TranslationProvider>
  )
}
