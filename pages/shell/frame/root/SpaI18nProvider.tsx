import type { ReactNode } from "react"
import { loadSpaMessages, TranslationProvider, useI18nState } from "../../../base/i18n/index.ts"

/** Shows nothing until the first texts are there, then follows the user's language. */
export const SpaI18nProvider = ({ children }: { readonly children: ReactNode }) => (
  <TranslationProvider {...useI18nState(loadSpaMessages)}>{children}</TranslationProvider>
)
