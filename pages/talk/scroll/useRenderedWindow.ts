/*
 * Decides which slice of a conversation's items is rendered, and lets it grow in small steps. The
 * state holds two windows by key, which each render turns into indexes of the current `keys`;
 * while these differ, animation frames move the first towards the second. A new placement sets
 * both at once, during render. The commands set a new goal, and the caller gets them with the
 * range rendered now.
 */
import { useEffect, useState } from "react"
import type { RenderingCommands } from "./ConversationScroll.ts"
import {
  growTowards,
  KEPT_ITEM_COUNT,
  openingUnrenderedItemCount,
  OPENING_ITEM_COUNT,
  REVEALED_ITEM_COUNT,
  revealAround,
  revealEarlier,
  revealLater,
  toRange,
  toWindow,
  type ItemRange,
  type RenderedWindow
} from "./renderedWindow.ts"
import { useRenderSafeEvent } from "./useRenderSafeEvent.ts"

/** The window grows from `shown` to `wanted`, a few items in each frame. */
interface Windows {
  readonly shown: RenderedWindow
  readonly wanted: RenderedWindow
  readonly placementStartKey: string | null
  readonly placementRequest: number | null
}

export interface OpeningKeys {
  readonly activeExchangeKey: string | null
  readonly placementStartKey: string | null
  /** Another one places the same item again. */
  readonly placementRequest: number | null
}

export interface UsedWindow extends ItemRange {
  readonly commands: RenderingCommands
}

/** Which of the items are rendered. */
export function useRenderedWindow(keys: readonly string[], opening: OpeningKeys): UsedWindow {
  const { activeExchangeKey, placementStartKey, placementRequest } = opening
  const [windows, setWindows] = useState<Windows | null>(null)
  const isPlaced =
    windows?.placementStartKey === placementStartKey &&
    windows.placementRequest === placementRequest
  if (keys.length > 0 && !isPlaced) {
    const placed = placementStartKey === null ? -1 : keys.indexOf(placementStartKey)
    const before = windows && toRange(windows.shown, keys)
    // A window stays if it holds the placed item, or if there is none to be found.
    const isShown = before && (placed < 0 || (placed >= before.from && placed < before.until))
    const from = openingUnrenderedItemCount(keys, activeExchangeKey, placementStartKey)
    // An item before the latest 40 gets a window around it: for index 20 of 100 that is 8 to 31,
    // without the latest items.
    const range = isShown
      ? before
      : placed >= 0 && placed < from
        ? revealAround(placed, keys.length)
        : { from, until: keys.length }
    const window = toWindow(range, keys)
    setWindows({ shown: window, wanted: window, placementStartKey, placementRequest })
  }
  const range = windows ? toRange(windows.shown, keys) : { from: 0, until: 0 }
  const goal = windows ? toRange(windows.wanted, keys) : range
  const isGrowing = range.from !== goal.from || range.until !== goal.until

  // Stores the current placement too, or the next render would take it for a new one and choose
  // the window again.
  const show = (next: ItemRange, wanted: ItemRange) =>
    setWindows({
      shown: toWindow(next, keys),
      wanted: toWindow(wanted, keys),
      placementStartKey,
      placementRequest
    })
  const grow = useRenderSafeEvent(() => show(growTowards(range, goal), goal))
  // Without dependencies it runs after every render, so each step asks for the next frame until
  // the goal is reached.
  useEffect(() => {
    const frame = isGrowing ? requestAnimationFrame(grow) : 0
    return () => cancelAnimationFrame(frame)
  })

  const renderEarlierItems = useRenderSafeEvent((keepsAll: boolean) => {
    // Calls during growth are dropped, so that goals don't pile up.
    if (isGrowing || range.from === 0) return
    const wanted = revealEarlier(range, keepsAll)
    show(growTowards(range, wanted), wanted)
  })
  const renderLaterItems = useRenderSafeEvent((keepsAll: boolean) => {
    if (isGrowing || range.until === keys.length) return
    const wanted = revealLater(range, keys.length, keepsAll)
    show(growTowards(range, wanted), wanted)
  })
  const renderLatestItems = useRenderSafeEvent((keepsAll: boolean) => {
    const until = keys.length
    if (keepsAll) {
      // Later items all come at once here, and any growth towards earlier ones ends.
      show(range, { from: range.from, until })
    } else {
      // Of 100 items, 88 to 99 are rendered at once, then the start moves back to 60 by two a
      // frame.
      show(
        { from: Math.max(0, until - OPENING_ITEM_COUNT), until },
        { from: Math.max(0, until - REVEALED_ITEM_COUNT), until }
      )
    }
  })
  const renderAllItems = useRenderSafeEvent(() => {
    const all = { from: 0, until: keys.length }
    // Up to 120 items are rendered in one go.
    show(keys.length > KEPT_ITEM_COUNT ? growTowards(range, all) : all, all)
  })
  const [commands] = useState({
    renderEarlierItems,
    renderLaterItems,
    renderLatestItems,
    renderAllItems
  })
  return { ...range, commands }
}
