import { useLocale, useTranslations as useTranslator } from "use-intl"
import { isolateNames } from "#shared/i18n/isolateNames.ts"

/** Each text has one translator, whoever says it: what hangs on it changes only with the language. */
const isolated = new WeakMap<object, object>()

/** Says the texts of a section in the page's language. */
export const useTranslations: typeof useTranslator = (namespace) => {
  const translator = useTranslator(namespace)
  const locale = useLocale()
  const known = isolated.get(translator) as typeof translator | undefined
  if (known) return known
  const own = isolateNames(translator, locale)
  isolated.set(translator, own)
  return own
}
