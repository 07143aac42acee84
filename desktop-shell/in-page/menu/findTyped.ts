/**
 * The entry that starts with what the user typed, searched from the active one on, or -1. One letter
 * again and again walks through all entries that start with it.
 */
export function findTyped(labels: readonly string[], typed: string, active: number): number {
  const word = typed.toLocaleLowerCase()
  const isRepeated = word === word.charAt(0).repeat(word.length)
  const start = isRepeated ? word.charAt(0) : word
  const first = isRepeated ? active + 1 : Math.max(active, 0)
  const order = labels.map((_, index) => (first + index) % labels.length)
  return order.find((index) => labels[index]?.toLocaleLowerCase().startsWith(start)) ?? -1
}
