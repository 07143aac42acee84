/**
 * A copy of `after`, with everything in it that says the same as in `before` taken from there. So a slide that
 * was read once more costs a history no more than what has changed on it.
 */
export function shareEqual<Value>(before: unknown, after: Value): Value {
  if (Object.is(before, after)) return after
  return (
    typeof after === "string"
      ? shareText(before, after)
      : Array.isArray(after)
        ? shareList(Array.isArray(before) ? before : [], after)
        : isRecord(after)
          ? shareRecord(isRecord(before) ? before : {}, after)
          : after
  ) as Value
}

type AnyRecord = Readonly<Record<string, unknown>>

const isRecord = (value: unknown): value is AnyRecord =>
  typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype

/** A piece cut out of a long text keeps all of it in memory, unless it is a text of its own. */
function shareText(before: unknown, after: string): string {
  if (before === after) return before
  return after.length < SHORTEST_CUT ? after : (JSON.parse(JSON.stringify(after)) as string)
}

const SHORTEST_CUT = 13

function shareList(before: readonly unknown[], after: readonly unknown[]): readonly unknown[] {
  const shared = after.map((item, at) => shareEqual(before[at], item))
  const isSame = before.length === after.length && shared.every((item, at) => item === before[at])
  return isSame ? before : shared
}

function shareRecord(before: AnyRecord, after: AnyRecord): AnyRecord {
  const shared: Record<string, unknown> = {}
  const keys = Object.keys(after)
  let isSame = keys.length === Object.keys(before).length
  for (const key of keys) {
    shared[key] = shareEqual(before[key], after[key])
    isSame &&= Object.hasOwn(before, key) && Object.is(shared[key], before[key])
  }
  return isSame ? before : shared
}
