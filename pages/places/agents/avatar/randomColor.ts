/** A colour, and how often it comes beside the others. Never when that is missing. */
export type WeightedColor = readonly [color: string, weight?: number]

/** Picks one by its weight; where nothing has any, each is as likely. */
export function randomColor(set: readonly WeightedColor[], random = Math.random): string {
  const total = set.reduce((sum, [, weight = 0]) => sum + weight, 0)
  const drawn = random() * total
  let sum = 0
  const found = set.find(([, weight = 0]) => (sum += weight) > drawn)
  return (found ?? randomItem(set, random))[0]
}

export const randomItem = <Item>(items: readonly Item[], random = Math.random): Item =>
  items[Math.floor(random() * items.length)]!
