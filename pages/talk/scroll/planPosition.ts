import { measureFollowingGeometry } from "./followingGeometry.ts"
import { anchoredScrollTop, type VisibleAnchor } from "./visibleAnchor.ts"

export type PositionState =
  /** Has not found its place yet; `mode` is what comes then. */
  | { readonly type: "initializing"; readonly mode: "following" | "reading" }
  /** Stays with the latest exchange while it grows. */
  | { readonly type: "following" }
  /** Stands still. `resizeAnchor` says which end of the view does when sizes change. */
  | { readonly type: "reading"; readonly resizeAnchor: "start" | "end" }

export const followsViewportEnd = (state: PositionState): boolean =>
  state.type === "following" || (state.type === "initializing" && state.mode === "following")

/** In pixels, the first three as scroll offsets. */
export interface MeasuredPosition {
  /** Null while there is nothing to follow. */
  readonly followingTop: number | null
  readonly contentBottomTop: number
  /** Shows what was seen last where it was seen. Null when that has gone. */
  readonly anchoredTop: number | null
  readonly viewportHeight: number
}

export function measurePosition(
  viewport: HTMLElement,
  anchor: VisibleAnchor | null
): MeasuredPosition {
  const geometry = measureFollowingGeometry(viewport)
  return {
    followingTop: geometry?.followingTop ?? null,
    contentBottomTop: geometry?.contentBottomTop ?? 0,
    anchoredTop: anchoredScrollTop(viewport, anchor),
    viewportHeight: viewport.clientHeight
  }
}

/** Where the viewport came to rest last. */
export interface SettledPosition {
  readonly scrollTop: number
  readonly viewportHeight: number
}

export interface PositionQuestion {
  readonly state: PositionState
  readonly position: MeasuredPosition
  readonly settled: SettledPosition
  /** How far the reader has moved the view since then, in pixels. */
  readonly untoldScroll: number
}

export interface PositionPlan {
  readonly type: "hold-reading" | "hold-following" | "follow"
  readonly scrollTop: number
}

/** Where the viewport shall stand after sizes have changed. */
export function planPosition({
  state,
  position: { followingTop, contentBottomTop, anchoredTop, viewportHeight },
  settled,
  untoldScroll
}: PositionQuestion): PositionPlan {
  const stillTop = (anchoredTop ?? settled.scrollTop) + untoldScroll
  if (!followsViewportEnd(state) || followingTop === null) {
    return { type: "hold-reading", scrollTop: stillTop }
  }
  // An answer that loses some lines, such as those of its closed steps, soon fills their room again.
  // What a higher viewport adds is filled at once, and a view that would be left half empty, too.
  const heldTop = stillTop - Math.max(0, viewportHeight - settled.viewportHeight)
  const isHeld =
    state.type === "following" &&
    followingTop < heldTop &&
    heldTop - contentBottomTop < viewportHeight / 2
  return isHeld
    ? { type: "hold-following", scrollTop: heldTop }
    : { type: "follow", scrollTop: followingTop }
}
