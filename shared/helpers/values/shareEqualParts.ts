import { isRecord } from "./isRecord.ts"

/**
 * The fresh value, with the known one's objects wherever both are deeply equal, so that nobody draws
 * them again. The query library's own way takes each date for a new one, and with it all around.
 */
export function shareEqualParts(known: unknown, fresh: unknown): unknown {
  if (Object.is(known, fresh)) return known
  if (known instanceof Date && fresh instanceof Date) {
    return known.getTime() === fresh.getTime() ? known : fresh
  }
  if (Array.isArray(known) && Array.isArray(fresh)) {
    const items: readonly unknown[] = known
    const shared = fresh.map((item, index) => shareEqualParts(items[index], item))
    const isSame =
      items.length === shared.length && shared.every((item, i) => Object.is(item, items[i]))
    return isSame ? known : shared
  }
  if (isRecord(known) && isRecord(fresh)) {
    const keys = Object.keys(fresh)
    const shared = Object.fromEntries(
      keys.map((key) => [key, shareEqualParts(known[key], fresh[key])])
    )
    const isSame =
      Object.keys(known).length === keys.length &&
      keys.every((key) => Object.hasOwn(known, key) && Object.is(shared[key], known[key]))
    return isSame ? known : shared
  }
  return fresh
}
