import { Effect, SubscriptionRef } from "effect"
import { createTranslator, type MessageKeys, type NestedKeyOf } from "use-intl/core"
import english from "#shared/i18n/catalogues/en.ts"
import { isolateNames } from "#shared/i18n/isolateNames.ts"
import { loadMessages } from "#shared/i18n/loadMessages.ts"
import { getNormalizedLocale } from "#shared/i18n/locales.ts"

type DesktopMessages = typeof english

/** A text's place in the main process's catalogue, such as "windowRecovery.title". */
export type MessageKey = MessageKeys<DesktopMessages, NestedKeyOf<DesktopMessages>>

const say = (locale: string, messages: DesktopMessages) =>
  isolateNames(createTranslator({ locale, messages }), locale)

let translator = say("en", english)
let latestTag = "en"
const language = Effect.runSync(SubscriptionRef.make("en"))

/** The language that `translate` speaks, now and after each change. */
export const languageChanges = SubscriptionRef.changes(language)

/** Such as "de". */
export const getLanguage = (): string => SubscriptionRef.getUnsafe(language)

/** The text for a person, in their language. `values` fill its places, such as `{appName}`. */
export function translate(
  key: MessageKey,
  values?: Readonly<Record<string, string | number>>
): string {
  return translator(key, values)
}

/**
 * From here on `translate` speaks the language of this tag, such as "de-CH". When its texts do not
 * load, it stays with the one before.
 */
export async function speakLanguage(tag: string): Promise<void> {
  latestTag = tag
  const locale = getNormalizedLocale(tag)
  const messages = await loadMessages(locale).catch(() => null)
  if (!messages || tag !== latestTag) return
  translator = say(locale, messages as DesktopMessages)
  Effect.runSync(SubscriptionRef.set(language, locale))
}
