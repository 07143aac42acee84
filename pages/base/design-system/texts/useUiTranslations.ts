import { createContext, useContext } from "react"
import { createTranslator, type NamespaceKeys, type NestedKeyOf } from "use-intl/core"
import { isolateNames } from "#shared/i18n/isolateNames.ts"
import type { Messages } from "#shared/i18n/messages.ts"
import english from "#shared/i18n/texts/design-system/en.json"

type UiMessages = typeof english

/** The page's language and its texts; English where nothing provides another one. */
export const SivoTextsContext = createContext<{
  readonly locale: string
  readonly messages: Messages
}>({ locale: "en", messages: english })

/** The texts that components show by themselves, such as the name of a close button. */
export function useUiTranslations<
  const Namespace extends NamespaceKeys<UiMessages, NestedKeyOf<UiMessages>>
>(namespace: Namespace) {
  const { locale, messages } = useContext(SivoTextsContext)
  return isolateNames(
    createTranslator({ locale, messages: messages as UiMessages, namespace }),
    locale
  )
}
