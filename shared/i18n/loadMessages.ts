import english from "../shell/en.json" with { type: "json" }

/** Texts for people, in groups within groups. */
export interface Messages {
  readonly [key: string]: string | Messages
}

/** Loads the texts of a language; English stands in for those that it lacks. */
export const loadMessages = createLoadMessages(english, {})

/** `translations` holds the languages that are written so far, by locale. */
export function createLoadMessages(
  english: Messages,
  translations: Readonly<Record<string, () => Promise<Messages>>>
): (locale: string) => Promise<Messages> {
  const loaded = new Map([["en", english]])
  return async (locale) => {
    const known = loaded.get(locale)
    if (known) return known
    const translation = Object.hasOwn(translations, locale) ? await translations[locale]?.() : {}
    const messages = mergeMessages(english, translation ?? {})
    loaded.set(locale, messages)
    return messages
  }
}

function mergeMessages(base: Messages, over: Messages): Messages {
  const merged: Record<string, string | Messages> = { ...base }
  for (const [key, value] of Object.entries(over)) {
    const below = merged[key]
    merged[key] =
      typeof below === "object" && typeof value === "object" ? mergeMessages(below, value) : value
  }
  return merged
}
