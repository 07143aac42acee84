/** How many items more a reader gets at an end, and how many stay on the return to the latest. */
export const REVEALED_ITEM_COUNT = 40
/** More than fill a view. */
export const OPENING_ITEM_COUNT = 12
/** Beyond this, what has been left behind goes. So many can be rendered at once when they have to. */
export const KEPT_ITEM_COUNT = 3 * REVEALED_ITEM_COUNT
/** Long answers take a while to draw: so many of them in a frame leave it time to scroll. */
const ITEMS_PER_FRAME = 2

/**
 * Named by keys, so that it stays the same when items come and go. Each list begins with the item that
 * counts; the others stand in for it when it has gone.
 */
export interface RenderedWindow {
  readonly firstRenderedKeys: readonly string[]
  /** Empty when the latest item is rendered. */
  readonly firstUnrenderedLaterKeys: readonly string[]
}

const STAND_IN_COUNT = 8

/** As indexes; `until` is the first that does not belong to it. */
export interface ItemRange {
  readonly from: number
  readonly until: number
}

/** How many of the items a conversation leaves out at first. */
export function openingUnrenderedItemCount(
  keys: readonly string[],
  activeExchangeKey?: string | null,
  placementStartKey?: string | null
): number {
  const starts = [activeExchangeKey, placementStartKey]
    .map((key) => (key ? keys.indexOf(key) : -1))
    .filter((index) => index >= 0)
  const atLeastRendered = Math.min(keys.length - OPENING_ITEM_COUNT, ...starts)
  return Math.max(0, keys.length - REVEALED_ITEM_COUNT, atLeastRendered)
}

/** Whether items have come before an anchor that was there, and nothing else has changed up to it. */
export function isPrepended(
  currentItemKeys: readonly string[],
  previousItemKeys: readonly string[],
  anchorKey: string
): boolean {
  if (currentItemKeys[0] === previousItemKeys[0]) return false
  const previous = previousItemKeys.indexOf(anchorKey)
  const added = currentItemKeys.indexOf(anchorKey) - previous
  if (previous < 0 || added <= 0) return false
  return previousItemKeys
    .slice(0, previous + 1)
    .every((key, index) => key === currentItemKeys[index + added])
}

export function toRange(
  { firstRenderedKeys, firstUnrenderedLaterKeys }: RenderedWindow,
  keys: readonly string[]
): ItemRange {
  const until = findFirst(firstUnrenderedLaterKeys, keys)
  const from = firstRenderedKeys.length === 0 ? 0 : findFirst(firstRenderedKeys, keys)
  return {
    // An item that the window began with may have gone, with all that followed it.
    from: from < 0 ? openingUnrenderedItemCount(keys) : from,
    until: until < 0 ? keys.length : until
  }
}

function findFirst(wanted: readonly string[], keys: readonly string[]): number {
  for (const key of wanted) {
    // Most of what is looked for stands near the end.
    const index = keys.lastIndexOf(key)
    if (index >= 0) return index
  }
  return -1
}

export const toWindow = ({ from, until }: ItemRange, keys: readonly string[]): RenderedWindow => ({
  firstRenderedKeys: keys.slice(from, from + STAND_IN_COUNT),
  firstUnrenderedLaterKeys: keys.slice(until, until + STAND_IN_COUNT)
})

export const revealEarlier = ({ from, until }: ItemRange, keepsAll: boolean): ItemRange => {
  const start = Math.max(0, from - REVEALED_ITEM_COUNT)
  return { from: start, until: keepsAll ? until : Math.min(until, start + KEPT_ITEM_COUNT) }
}

export const revealLater = (
  { from, until }: ItemRange,
  itemCount: number,
  keepsAll: boolean
): ItemRange => {
  const end = Math.min(itemCount, until + REVEALED_ITEM_COUNT)
  return { from: keepsAll ? from : Math.max(from, end - KEPT_ITEM_COUNT), until: end }
}

/** For an item too far back to render all that follows it. */
export const revealAround = (index: number, itemCount: number): ItemRange => ({
  from: Math.max(0, index - OPENING_ITEM_COUNT),
  until: Math.min(itemCount, index + OPENING_ITEM_COUNT)
})

/** Takes away at once, and adds a few items at a time. */
export const growTowards = (range: ItemRange, goal: ItemRange): ItemRange => ({
  from: Math.max(goal.from, range.from - ITEMS_PER_FRAME),
  until: Math.min(goal.until, range.until + ITEMS_PER_FRAME)
})
