import { glide, readMotionTiming } from "../kit/glide.ts"
import { findRows, getChange, measureRows, SHOWN_WHEN_FOLDED_ATTRIBUTE } from "./foldRows.ts"

/** Marks a group that is folded; the style sheet then hides its rows. */
export const FOLDED_ATTRIBUTE = "data-folded"

/**
 * Eases a group of rows between folded and unfolded, and when another row stays visible in it. Rows
 * that go are gone at once, those that come fade in, the others glide to their places.
 */
export function animateFold(group: HTMLElement, isAnimated: () => boolean): () => void {
  let shown = readGroup(group)
  let growth: Animation | undefined

  const follow = () => {
    const before = shown
    const heightBefore = growth?.playState === "running" ? group.offsetHeight : before.height
    growth?.cancel()
    shown = readGroup(group)
    const change = getChange(before.isFolded, before.rows, shown.isFolded, shown.rows)
    if (change === "none" || !isAnimated()) return

    const timing = readMotionTiming(group, "base")
    const height = [`${heightBefore}px`, `${shown.height}px`]
    growth = group.animate({ height, overflow: ["clip", "clip"] }, timing)
    const placesBefore = new Map(before.rows.map((row) => [row.id, row]))
    for (const [index, element] of findRows(group).entries()) {
      const row = shown.rows[index]!
      const rowBefore = placesBefore.get(row.id)
      if (rowBefore?.height) glide(element, 0, rowBefore.top - row.top, "base")
      else element.animate({ opacity: [0, 1] }, timing)
    }
  }
  const changes = new MutationObserver(follow)
  changes.observe(group, {
    subtree: true,
    childList: true,
    attributeFilter: [FOLDED_ATTRIBUTE, SHOWN_WHEN_FOLDED_ATTRIBUTE, "data-active"]
  })
  return () => changes.disconnect()
}

function readGroup(group: HTMLElement) {
  return {
    isFolded: group.hasAttribute(FOLDED_ATTRIBUTE),
    height: group.offsetHeight,
    rows: measureRows(group)
  }
}
