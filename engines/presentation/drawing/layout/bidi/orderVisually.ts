/** From left to right what stands in reading order: each stretch of a level and all deeper ones is turned round. */
export function orderVisually<Item extends { readonly level: number }>(
  items: readonly Item[]
): readonly Item[] {
  if (items.length < 2) return items
  const ordered = [...items]
  const deepest = Math.max(0, ...new Set(items.map(({ level }) => level)))
  for (let level = deepest; level > 0; level--) {
    for (let start = 0, end = 0; start < ordered.length; start = end + 1) {
      end = start
      while (end < ordered.length && ordered[end]!.level >= level) end++
      turnRound(ordered, start, end)
    }
  }
  return ordered
}

function turnRound(items: unknown[], start: number, end: number): void {
  for (let left = start, right = end - 1; left < right; left++, right--) {
    const item = items[left]!
    items[left] = items[right]!
    items[right] = item
  }
}
