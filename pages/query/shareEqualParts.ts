/**
 * Puts the parts of an answer that are equal to what the page has in place as the same objects, so that
 * nobody draws them again. The library's own way takes each date for a new one, and with it all around.
 */
export function shareEqualParts(known: unknown, fresh: unknown): unknown {
  if (Object.is(known, fresh)) return known
  if (known instanceof Date && fresh instanceof Date) {
    return known.getTime() === fresh.getTime() ? known : fresh
  }
  if (Array.isArray(known) && Array.isArray(fresh)) {
    const items: readonly unknown[] = known
    const shared = fresh.map((item, index) => shareEqualParts(items[index], item))
    const isSame = items.length === shared.length && shared.every((item, i) => item === items[i])
    return isSame ? known : shared
  }
  if (isPlainRecord(known) && isPlainRecord(fresh)) {
    const keys = Object.keys(fresh)
    const shared = Object.fromEntries(
      keys.map((key) => [key, shareEqualParts(known[key], fresh[key])])
    )
    const isSame =
      Object.keys(known).length === keys.length &&
      keys.every((key) => key in known && Object.is(shared[key], known[key]))
    return isSame ? known : shared
  }
  return fresh
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== "object" || value === null) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}
