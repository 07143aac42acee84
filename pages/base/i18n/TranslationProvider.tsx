import type { ReactNode } from "react"
import { IntlProvider } from "use-intl"
import { SivoTextsContext } from "../design-system/index.ts"
import "./appConfig.ts"
import type { I18nState } from "./useI18nState.ts"

export interface TranslationProviderProps extends I18nState {
  readonly children?: ReactNode
}

/** Gives everything below it, the design system too, the texts of one language. */
export function TranslationProvider({ locale, messages, children }: TranslationProviderProps) {
  return (
    <SivoTextsContext value={{ locale, messages }}>
      <IntlProvider locale={locale} messages={messages} timeZone={timeZone}>
        {children}
      </IntlProvider>
    </SivoTextsContext>
  )
}

const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
