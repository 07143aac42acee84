// Written by `npm run generate`.
import type { Translations } from "../messages.ts"

export const desktopTranslations: Translations = {
  de: async () => (await import("./de.ts")).default,
  es: async () => (await import("./es.ts")).default,
  fr: async () => (await import("./fr.ts")).default,
  it: async () => (await import("./it.ts")).default,
  uk: async () => (await import("./uk.ts")).default,
  "pt-BR": async () => (await import("./pt-BR.ts")).default
}
