/**
 * For pure functions that are called again with every piece of a streamed answer: gives the object of
 * the last time while it would hold the same, so that whoever draws it can skip it. `source` is the
 * first of what the object was made from.
 */
export function createKeepSame() {
  const lastOf = new WeakMap<object, object>()
  return <Made extends object>(source: object, made: Made): Made => {
    const last = lastOf.get(source)
    // The same fields with the same values make the same type.
    if (last && holdsSame(last, made)) return last as Made
    lastOf.set(source, made)
    return made
  }
}

function holdsSame(a: object, b: object): boolean {
  const fields = Object.entries(a)
  return (
    fields.length === Object.keys(b).length &&
    fields.every(([name, value]) => isSame(value, Reflect.get(b, name)))
  )
}

function isSame(a: unknown, b: unknown): boolean {
  if (!Array.isArray(a) || !Array.isArray(b)) return Object.is(a, b)
  return a.length === b.length && a.every((item, index) => Object.is(item, b[index]))
}
