import { useLayoutEffect, useMemo, useRef } from "react"

/**
 * A value equal to `value` that keeps the objects of the render before wherever they are deeply
 * equal, so that effects and memoised children see a change only where there is one.
 */
export function useSivoStructuralSharing<Value>(value: Value): Value {
  const previous = useRef(value)
  // As a state it would draw the component without end for a value that is never equal, such as one
  // with a new function in it.
  // oxlint-disable-next-line react/refs
  const shared = useMemo(() => shareEqualParts(previous.current, value) as Value, [value])
  useLayoutEffect(() => {
    previous.current = shared
  }, [shared])
  return shared
}

/** The query cache's own function of this kind takes two dates of the same time for different. */
function shareEqualParts(previous: unknown, next: unknown): unknown {
  if (Object.is(previous, next)) return previous
  if (previous instanceof Date && next instanceof Date) {
    return previous.getTime() === next.getTime() ? previous : next
  }
  if (Array.isArray(previous) && Array.isArray(next)) {
    const shared = next.map((item, index) => shareEqualParts(previous[index], item))
    const isEqual =
      previous.length === next.length && shared.every((item, i) => Object.is(item, previous[i]))
    return isEqual ? previous : shared
  }
  if (isPlainRecord(previous) && isPlainRecord(next)) {
    const keys = Object.keys(next)
    const shared = Object.fromEntries(
      keys.map((key) => [key, shareEqualParts(previous[key], next[key])])
    )
    const isEqual =
      keys.length === Object.keys(previous).length &&
      keys.every((key) => Object.hasOwn(previous, key) && Object.is(shared[key], previous[key]))
    return isEqual ? previous : shared
  }
  return next
}

function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== "object" || value === null) return false
  const prototype: unknown = Object.getPrototypeOf(value)
  return prototype === Object.prototype || prototype === null
}
