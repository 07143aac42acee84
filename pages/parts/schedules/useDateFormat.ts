/*
 * Gives a function that writes dates in the user's language, and loads the words of that language
 * only when they are needed. English needs no loading and is ready on the first render. For other
 * languages the hook gives null until the import has ended, well or badly.
 */
import { format, type Locale as DateLocale } from "date-fns"
import { useEffect, useState } from "react"
import type { Locale } from "#shared/i18n/locales.ts"
import { useLocale } from "../../base/i18n/index.ts"
import type { FormatDate } from "./cronToHumanReadable.ts"

/** English comes with the library. */
const loaders: Readonly<Record<Exclude<Locale, "en">, () => Promise<DateLocale>>> = {
  ar: async () => (await import("date-fns/locale/ar")).ar,
  de: async () => (await import("date-fns/locale/de")).de,
  es: async () => (await import("date-fns/locale/es")).es,
  fr: async () => (await import("date-fns/locale/fr")).fr,
  it: async () => (await import("date-fns/locale/it")).it,
  ko: async () => (await import("date-fns/locale/ko")).ko,
  nl: async () => (await import("date-fns/locale/nl")).nl,
  pl: async () => (await import("date-fns/locale/pl")).pl,
  "pt-BR": async () => (await import("date-fns/locale/pt-BR")).ptBR,
  uk: async () => (await import("date-fns/locale/uk")).uk
}

/** Writes dates by the patterns of date-fns. Null until the user's language is there. */
export function useDateFormat(): FormatDate | null {
  const language = useLocale()
  // Null for English, and for a language that has no loader here.
  const load = Object.hasOwn(loaders, language) ? loaders[language as keyof typeof loaders] : null
  // Keeps the loader beside its result, so that a locale left from the previous language isn't
  // taken for the new one.
  const [loaded, setLoaded] = useState<{ load: unknown; locale: DateLocale | undefined } | null>(
    null
  )
  useEffect(() => {
    // An import that ends after the language has changed, or after unmounting, must not set the
    // state.
    let isWanted = true
    const show = (locale?: DateLocale): void => {
      if (isWanted) setLoaded({ load, locale })
    }
    // Without it the date is still right, in English.
    load?.().then(show, () => show())
    return () => void (isWanted = false)
  }, [load])
  if (load && loaded?.load !== load) return null
  const locale = load ? loaded?.locale : undefined
  return (date, pattern) => format(date, pattern, locale && { locale })
}
