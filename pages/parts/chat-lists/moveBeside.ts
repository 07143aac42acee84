export type DropPosition = "before" | "after"

/** The items with one of them moved to another. The same order when either is missing or both are one. */
export function moveBeside<Item>(
  items: readonly Item[],
  moved: Item,
  target: Item,
  position: DropPosition
): Item[] {
  if (moved === target || !items.includes(moved) || !items.includes(target)) return [...items]
  const others = items.filter((item) => item !== moved)
  return others.toSpliced(others.indexOf(target) + (position === "after" ? 1 : 0), 0, moved)
}
