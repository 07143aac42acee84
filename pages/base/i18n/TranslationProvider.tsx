import { useSyncExternalStore, type ReactNode } from "react"
import { IntlProvider } from "use-intl"
import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { SivoTextsContext } from "../design-system/index.ts"
import { watchForWake } from "../wake/index.ts"
import "./appConfig.ts"
import type { I18nState } from "./useI18nState.ts"

export interface TranslationProviderProps extends I18nState {
  readonly children?: ReactNode
}

/** Gives everything below it, the design system too, the texts of one language. */
export function TranslationProvider({ locale, messages, children }: TranslationProviderProps) {
  const timeZone = useSyncExternalStore(watchForJourneys, getOwnTimeZone, getOwnTimeZone)
  return (
    <SivoTextsContext value={{ locale, messages }}>
      <IntlProvider locale={locale} messages={messages} timeZone={timeZone}>
        {children}
      </IntlProvider>
    </SivoTextsContext>
  )
}

/** Whoever opens the machine in another place sees that place's times. */
function watchForJourneys(onChange: () => void): () => void {
  addEventListener("focus", onChange)
  const stopWatching = watchForWake(onChange)
  return () => {
    removeEventListener("focus", onChange)
    stopWatching()
  }
}
