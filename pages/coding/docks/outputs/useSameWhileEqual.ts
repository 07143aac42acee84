import { useState } from "react"

/** The same list until one of its items is another one. */
export function useSameWhileEqual<Item>(list: readonly Item[]): readonly Item[] {
  const [kept, setKept] = useState(list)
  if (kept === list) return kept
  if (kept.length === list.length && kept.every((item, index) => item === list[index])) return kept
  setKept(list)
  return list
}
