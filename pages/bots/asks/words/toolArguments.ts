import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { toWords } from "./toolWords.ts"
import type { AskTexts } from "./useAskTexts.ts"

/** Something that a card tells, with its name. */
export interface AskField {
  readonly label: string
  readonly value: string
}

const MESSAGE_KEYS: ReadonlySet<string> = new Set(["body", "content", "message", "text"])
const EMAIL_ORDER: readonly string[] = ["from", "to", "cc", "bcc", "subject"]

/**
 * What a tool would be called with, in words. Null where that would leave something out or make it read
 * as something else: then people see the call itself.
 */
export function argumentFieldsOf(
  json: string,
  omitBooleanKey: string | null,
  t: AskTexts
): readonly AskField[] | null {
  const input = parseJson(json)
  if (!isRecord(input)) return null
  const entries = inReadingOrder(
    Object.entries(input).filter(
      ([key, value]) => key !== omitBooleanKey || typeof value !== "boolean"
    )
  )
  const isOnlyMessage = entries.filter(([key]) => MESSAGE_KEYS.has(key)).length === 1
  const fields: AskField[] = []
  for (const [key, value] of entries) {
    const words = valueWords(value, t)
    if (words === null || hides(key)) return null
    const label = isOnlyMessage && MESSAGE_KEYS.has(key) ? t("fields.message") : asLabel(key)
    fields.push({ label, value: words })
  }
  const labels = new Set(fields.map(({ label }) => label))
  return fields.length > 0 && labels.size === fields.length ? fields : null
}

type Entry = readonly [key: string, value: unknown]

/** A letter in the order in which letters are read. Services often send their keys by name. */
export function inReadingOrder(entries: readonly Entry[]): readonly Entry[] {
  const keys = entries.map(([key]) => key)
  const isLetter =
    ["subject", "cc", "bcc"].some((key) => keys.includes(key)) ||
    (keys.includes("to") && keys.some((key) => MESSAGE_KEYS.has(key)))
  const isByName = keys.every((key, place) => place === 0 || keys[place - 1]! <= key)
  if (!isLetter || !isByName) return entries
  const rankOf = ([key]: Entry): number => {
    const place = EMAIL_ORDER.indexOf(key)
    if (place !== -1) return place
    return EMAIL_ORDER.length + (MESSAGE_KEYS.has(key) ? 0 : 1)
  }
  return entries.toSorted((one, other) => rankOf(one) - rankOf(other))
}

/** Null for what has no plain words. */
export function valueWords(value: unknown, t: AskTexts): string | null {
  if (typeof value === "string") return hides(value) ? null : value
  if (typeof value === "number") {
    const isExact = !Number.isInteger(value) || Number.isSafeInteger(value)
    return isExact && !Object.is(value, -0) ? String(value) : null
  }
  if (typeof value === "boolean") return t(value ? "fields.yes" : "fields.no")
  const isList =
    Array.isArray(value) &&
    value.length > 0 &&
    value.every(
      (one) => typeof one === "string" && one !== "" && !/[\r\n]/.test(one) && !hides(one)
    )
  return isList ? value.join("\n") : null
}

/** Characters that can't be seen, or an empty name. */
const hides = (text: string): boolean => showHiddenCharacters(text) !== text

function asLabel(key: string): string {
  const words = toWords(key).join(" ")
  return words.slice(0, 1).toUpperCase() + words.slice(1)
}
