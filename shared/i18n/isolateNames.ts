import { getDirection } from "./locales.ts"

const ARABIC_OR_HEBREW = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF]/
/** By such a word a text chooses what it says: it is compared, and never drawn. */
const CHOICE = /^[a-z][A-Za-z_]*$/
const LETTER_OR_DIGIT = /[\p{L}\p{N}]/u

type Say = (key: string, values?: Values, ...formats: readonly unknown[]) => unknown
type Values = Readonly<Record<string, unknown>>

/**
 * Keeps inserted names from changing the order of what stands around them, such as a chat called "2026 budget" in a
 * sentence that reads from the right, or an Arabic name before a number.
 */
export function isolateNames<Translator extends (...given: never[]) => unknown>(
  translator: Translator,
  locale: string
): Translator {
  const isRightToLeft = getDirection(locale) === "rtl"
  const isolate = (value: unknown): unknown => {
    if (typeof value !== "string" || !LETTER_OR_DIGIT.test(value)) return value
    const couldDisturb = isRightToLeft ? !CHOICE.test(value) : ARABIC_OR_HEBREW.test(value)
    return couldDisturb ? `\u2068${value}\u2069` : value
  }
  const isolateAll = (values: Values): Values =>
    Object.fromEntries(Object.entries(values).map(([name, value]) => [name, isolate(value)]))
  const withIsolated =
    (say: Say): Say =>
    (key, values, ...formats) =>
      say(key, values && isolateAll(values), ...formats)
  const say = translator as unknown as Say & { readonly rich: Say; readonly markup: Say }
  return Object.assign(withIsolated(say), say, {
    rich: withIsolated(say.rich),
    markup: withIsolated(say.markup)
  }) as unknown as Translator
}

/** For texts that are no longer only shown, such as the name of a copy or a question to the assistant. */
export const withoutIsolation = (text: string): string => text.replaceAll(/[\u2066-\u2069]/g, "")
