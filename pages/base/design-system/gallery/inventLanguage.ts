import type { Messages } from "#shared/i18n/messages.ts"

/** Of a language that nobody speaks: ask for it to see what will be cut in others, and what is in no catalogue. */
export const inventedLocale = "invented"

/** Each text stands in brackets and is a third longer. */
export function inventLanguage(messages: Messages): Messages {
  return Object.fromEntries(
    Object.entries(messages).map(([key, value]) => [
      key,
      typeof value === "string" ? `⟦${value}${fill(value)}⟧` : inventLanguage(value)
    ])
  )
}

/** Of a text with several cases only one is shown. */
function fill(text: string): string {
  const shown = text.includes(", plural,") || text.includes(", select,") ? 24 : text.length
  return " bla".repeat(Math.ceil(shown / 3 / " bla".length))
}
