import type { PageEntry } from "./describeElement.ts"
import { isItem } from "./roleOf.ts"

/**
 * The entries that hold the words. Each brings all of its row or list item, where the button stands that
 * belongs to it, and the entries around it, which say where it is.
 */
export function selectFound(entries: readonly PageEntry[], words: string): readonly PageEntry[] {
  const wanted = words.toLowerCase()
  const parents: number[] = []
  /** The nearest item around each entry, or the entry itself. */
  const items: number[] = []
  const isWhole = entries.map(() => false)
  const around: number[] = []
  for (const [index, { depth, role, name, suffix }] of entries.entries()) {
    around.length = Math.min(around.length, depth)
    const parent = around.at(-1) ?? -1
    around.push(index)
    parents.push(parent)
    items.push(isItem(role) ? index : (items[parent] ?? -1))
    if (!`${role} ${name}${suffix}`.toLowerCase().includes(wanted)) continue
    const item = items[index]!
    isWhole[item < 0 ? index : item] = true
  }
  // Parents stand before what is in them: one way down, and one back up.
  for (const [index, parent] of parents.entries()) if (isWhole[parent]) isWhole[index] = true
  const isShown = [...isWhole]
  for (let index = entries.length - 1; index >= 0; index--) {
    if (isShown[index] && parents[index]! >= 0) isShown[parents[index]!] = true
  }
  return entries.filter((_, index) => isShown[index])
}
