import { z } from "zod"
import { logFailure } from "../../base/telemetry/index.ts"

type Reading = Pick<Storage, "getItem">
type Writing = Pick<Storage, "setItem" | "removeItem">

/** How many texts a stored set keeps, the newest of them. */
const STORED_SET_LIMIT = 200

/** Undefined also for what an older version has written otherwise. */
export function readStoredJson<Value>(
  storage: Reading,
  key: string,
  schema: z.ZodType<Value>
): Value | undefined {
  let stored: unknown
  try {
    const text = storage.getItem(key)
    if (text === null) return undefined
    stored = JSON.parse(text)
  } catch {
    return undefined
  }
  const { data, error } = schema.safeParse(stored)
  if (error) logFailure("What was stored can't be read", { key, error })
  return data
}

/** False when it was not written: the storage may be full, or closed to the page. */
export const writeStoredJson = (
  storage: Pick<Storage, "setItem">,
  key: string,
  value: unknown
): boolean => succeeds(() => storage.setItem(key, JSON.stringify(value)))

export const removeStoredItem = (storage: Pick<Storage, "removeItem">, key: string): boolean =>
  succeeds(() => storage.removeItem(key))

const TextsSchema = z.array(z.string())

export const readStoredStringSet = (storage: Reading, key: string): readonly string[] =>
  readStoredJson(storage, key, TextsSchema) ?? []

/** True when the stored set has changed. */
export function addToStoredStringSet(
  storage: Reading & Writing,
  key: string,
  value: string
): boolean {
  const texts = readStoredStringSet(storage, key)
  return !texts.includes(value) && writeStoredStringSet(storage, key, [...texts, value])
}

/** True when the stored set has changed. */
export function removeFromStoredStringSet(
  storage: Reading & Writing,
  key: string,
  value: string
): boolean {
  const texts = readStoredStringSet(storage, key)
  const others = texts.filter((text) => text !== value)
  return others.length < texts.length && writeStoredStringSet(storage, key, others)
}

/** Without texts, nothing is stored. */
export const writeStoredStringSet = (
  storage: Writing,
  key: string,
  texts: readonly string[]
): boolean =>
  texts.length === 0
    ? removeStoredItem(storage, key)
    : writeStoredJson(storage, key, texts.slice(-STORED_SET_LIMIT))

function succeeds(write: () => void): boolean {
  try {
    write()
    return true
  } catch {
    return false
  }
}
