import { getScrollTopOf, measureFollowingGeometry } from "./followingGeometry.ts"
import { findContentStart, findIntrinsicContent, findItemElement } from "./markers.ts"

/** An item, or what belongs to it: the place before it or the end of the content. */
export interface Placement {
  readonly itemKey: string
  /** See `markers.ts`. */
  readonly anchorKey?: string
  /** Where in the view it begins, in pixels, or its middle. Without it there is room for a reply below. */
  readonly top?: number | "center"
  /** Another one shows the same item again. */
  readonly request?: number
}

export const isSamePlacement = (one: Placement | null, other: Placement | null): boolean =>
  one?.itemKey === other?.itemKey && one?.request === other?.request

export type ScrollDestination =
  | { readonly type: "start" }
  | {
      readonly type: "following"
      /** The reader has asked something. The view then also goes back to an answer that begins anew. */
      readonly isRequested?: boolean
    }
  | ({ readonly type: "placement" } & Placement)

/** In pixels, at most half of the viewport. */
const REPLY_ROOM = 160

/** Null while it can't be measured. */
export function scrollDestinationTop(
  viewport: HTMLElement,
  destination: ScrollDestination
): number | null {
  if (destination.type === "start") return 0
  if (destination.type === "following") return followingScrollTop(viewport)
  const element = findPlacementElement(viewport, destination)
  if (!element) return null
  const { top } = destination
  const wanted =
    top === undefined
      ? placementScrollTop(viewport, element)
      : scrollTopToShowAt(viewport, element, top)
  return Math.min(wanted, maxScrollTop(viewport))
}

/** What is higher than the view begins in its middle: so it is seen where it begins. */
function scrollTopToShowAt(
  viewport: HTMLElement,
  element: HTMLElement,
  top: number | "center"
): number {
  const { clientHeight } = viewport
  const rect = element.getBoundingClientRect()
  const half = rect.height <= clientHeight ? rect.height / 2 : 0
  const inset = top === "center" ? clientHeight / 2 - half : top
  return Math.max(0, getScrollTopOf(viewport, rect.top) - inset)
}

export function followingScrollTop(viewport: HTMLElement): number | null {
  const geometry = measureFollowingGeometry(viewport)
  return geometry && Math.min(geometry.followingTop, maxScrollTop(viewport))
}

export const findPlacementElement = (
  viewport: HTMLElement,
  { itemKey, anchorKey }: Placement
): HTMLElement | null =>
  (anchorKey === undefined ? null : findItemElement(viewport, anchorKey)) ??
  findItemElement(viewport, itemKey)

/** Shows a short element whole at the top, and of a tall one the end, with room for a reply below it. */
export function placementScrollTop(viewport: HTMLElement, element: HTMLElement): number {
  const { bottom, height } = element.getBoundingClientRect()
  const inset = findContentStart(viewport)?.offsetHeight ?? 0
  const available = Math.max(0, viewport.clientHeight - inset)
  const contentBottom = findIntrinsicContent(viewport)?.getBoundingClientRect().bottom ?? bottom
  const below = Math.max(0, contentBottom - bottom)
  const room = Math.min(below, REPLY_ROOM, available / 2)
  return Math.max(0, getScrollTopOf(viewport, bottom) - inset - Math.min(height, available - room))
}

export const maxScrollTop = ({ scrollHeight, clientHeight }: HTMLElement): number =>
  scrollHeight - clientHeight

/** Scroll offsets are whole device pixels, heights are not. */
export const isAtPhysicalEnd = (viewport: HTMLElement): boolean =>
  viewport.scrollTop >= maxScrollTop(viewport) - 1

/** The system lets the content spring back from beyond its ends. */
export const isInNativeOverscroll = (viewport: HTMLElement): boolean =>
  viewport.scrollTop < 0 || viewport.scrollTop > maxScrollTop(viewport) + 1
