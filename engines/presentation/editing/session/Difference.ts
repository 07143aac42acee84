/** What tells two versions of a value apart: either of them whole, or entry by entry. */
export type Difference =
  | { readonly before: unknown; readonly after: unknown }
  | { readonly entries: ReadonlyMap<string, Difference> }

/** Looks so far into records and lists of equal length; what lies deeper is compared and kept as it is. */
export function findDifference(before: unknown, after: unknown, depth: number): Difference | null {
  if (Object.is(before, after)) return null
  if (depth === 0 || !isRecord(before) || !isRecord(after) || !isAlike(before, after)) {
    return { before, after }
  }
  const entries = new Map<string, Difference>()
  for (const key of Object.keys(after)) {
    const difference = findDifference(before[key], after[key], depth - 1)
    if (difference) entries.set(key, difference)
  }
  return { entries }
}

export function applyDifference<Value>(
  value: Value,
  difference: Difference | null,
  side: "before" | "after"
): Value {
  if (!difference) return value
  if (side in difference) return (difference as Readonly<Record<typeof side, Value>>)[side]
  const changed = (Array.isArray(value) ? [...value] : { ...value }) as Record<string, unknown>
  const { entries } = difference as Extract<Difference, { readonly entries: unknown }>
  for (const [key, inner] of entries) changed[key] = applyDifference(changed[key], inner, side)
  return changed as Value
}

type AnyRecord = Readonly<Record<string, unknown>>

const isRecord = (value: unknown): value is AnyRecord =>
  Array.isArray(value) ||
  (typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype)

/** With the same keys: a list of the same length, or a record that neither won nor lost a field. */
function isAlike(before: AnyRecord, after: AnyRecord): boolean {
  if (Array.isArray(before) !== Array.isArray(after)) return false
  if (Array.isArray(before)) return before.length === (after as unknown as unknown[]).length
  const keys = Object.keys(before)
  return keys.length === Object.keys(after).length && keys.every((key) => Object.hasOwn(after, key))
}
