import { isRecord } from "../values/isRecord.ts"
import { getKey } from "./pointer.ts"

/** Whether two values hold the same. A key without a value counts as no key, as in JSON. */
export function isEqual(first: unknown, second: unknown): boolean {
  if (Object.is(first, second)) return true
  if (Array.isArray(first) && Array.isArray(second)) {
    return (
      first.length === second.length && first.every((item, place) => isEqual(item, second[place]))
    )
  }
  if (!isRecord(first) || !isRecord(second)) return false
  const keys = Object.keys({ ...first, ...second })
  return keys.every((key) => isEqual(getKey(first, key), getKey(second, key)))
}
