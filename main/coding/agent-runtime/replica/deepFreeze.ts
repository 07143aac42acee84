/** Stops at what is frozen already: parts are shared from one state to the next. */
export function deepFreeze<Value>(value: Value): Value {
  const open: unknown[] = [value]
  while (open.length > 0) {
    const next = open.pop()
    if (typeof next !== "object" || next === null || Object.isFrozen(next)) continue
    // Bytes can't be frozen.
    if (ArrayBuffer.isView(next)) continue
    Object.freeze(next)
    for (const part of Object.values(next)) open.push(part)
  }
  return value
}
