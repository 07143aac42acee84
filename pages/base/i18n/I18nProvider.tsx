import type { ReactNode } from "react"
import { loadMessages } from "#shared/i18n/loadMessages.ts"
import { TranslationProvider } from "./TranslationProvider.tsx"
import { useI18nState } from "./useI18nState.ts"

/** For small pages, which need only the texts that they share with the main process. */
export function I18nProvider({ children }: { readonly children?: ReactNode }) {
  return <TranslationProvider {...useI18nState(loadMessages)}>{children}</TranslationProvider>
}
