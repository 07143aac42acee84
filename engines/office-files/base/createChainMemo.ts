interface Link<Value> {
  readonly next: WeakMap<object, Link<Value>>
  value?: Value
}

/** Remembers one value for each chain of objects, as long as all of them live. */
export function createChainMemo<Value>(create: () => Value): (keys: readonly object[]) => Value {
  const start: Link<Value> = { next: new WeakMap() }
  return (keys) => {
    let link = start
    for (const key of keys) {
      let next = link.next.get(key)
      if (!next) link.next.set(key, (next = { next: new WeakMap() }))
      link = next
    }
    return (link.value ??= create())
  }
}
