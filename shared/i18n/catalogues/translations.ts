// Written by `npm run generate`.
import type { Translations } from "../messages.ts"

/**
 * Holds functions rather than trees, so a language is imported when its entry is called, not at
 * startup. English has no entry: createLoadTranslations answers "en" from its own loader before it
 * looks here.
 */
export const desktopTranslations: Translations = {
  ar: async () => (await import("./ar.ts")).default,
  de: async () => (await import("./de.ts")).default,
  es: async () => (await import("./es.ts")).default,
  fr: async () => (await import("./fr.ts")).default,
  it: async () => (await import("./it.ts")).default,
  ko: async () => (await import("./ko.ts")).default,
  nl: async () => (await import("./nl.ts")).default,
  pl: async () => (await import("./pl.ts")).default,
  "pt-BR": async () => (await import("./pt-BR.ts")).default,
  uk: async () => (await import("./uk.ts")).default
}
