import { useMemo } from "react"
import { useTranslations } from "../../base/i18n/index.ts"

/** Knows the texts of all sections, each under its full path, such as "Code.session.thread.wait.done". */
export type RootTranslator = ReturnType<typeof useTranslations<never>>

/** A label that is text already, or becomes it where it is drawn. */
export type TranslatedString = string | ((t: RootTranslator) => string)

export function useTranslatedString(label: TranslatedString): string {
  const t = useTranslations()
  return useMemo(() => (typeof label === "string" ? label : label(t)), [label, t])
}
