import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

type JsonObject = Readonly<Record<string, unknown>>

/** A copy of the object with one value set, deep inside; an absent value takes the field away. */
export function withValue(object: JsonObject, path: readonly string[], value: unknown): JsonObject {
  const [key, ...rest] = path
  if (key === undefined) return object
  const current = getOwn(object, key)
  const next = rest.length > 0 ? withValue(isRecord(current) ? current : {}, rest, value) : value
  const others = Object.entries(object).filter(([other]) => other !== key)
  return Object.fromEntries(next === undefined ? others : [...others, [key, next]])
}
