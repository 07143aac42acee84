import { useState } from "react"

/** The same list as long as the same things are in it. A thread is read anew with each word. */
export function useSameList<Value>(
  list: readonly Value[],
  isSame: (one: Value, other: Value) => boolean = Object.is
): readonly Value[] {
  const [known, setKnown] = useState(list)
  if (known === list) return known
  if (known.length === list.length && known.every((one, at) => isSame(one, list[at]!))) return known
  setKnown(list)
  return list
}
