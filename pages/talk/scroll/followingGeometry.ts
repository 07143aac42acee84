import {
  BOTTOM_FOLLOW_GAP_PROPERTY,
  findActiveExchange,
  findContentEnd,
  findContentStart,
  findIntrinsicContent,
  findItemTarget,
  getContent
} from "./markers.ts"

/** Scroll offsets in pixels. */
export interface FollowingGeometry {
  /** Shows the end of the items at the viewport's bottom. Below 0 when they don't fill it. */
  readonly contentBottomTop: number
  /** Shows the latest question at the top, or the end of its answer once that fills the viewport. */
  readonly reservationTop: number
  /** The same, and what stands after the items when nothing is written any more. */
  readonly followingTop: number
}

/** Where the viewport stands while it follows the latest exchange. */
export function measureFollowingGeometry(viewport: HTMLElement): FollowingGeometry | null {
  const intrinsicContent = findIntrinsicContent(viewport)
  if (!intrinsicContent) return null
  const contentBottomTop = getBottomScrollTop(viewport, intrinsicContent)
  const reservationTop = Math.max(0, activeExchangeScrollTop(viewport) ?? 0, contentBottomTop)
  const end = viewport.dataset["chatShellGenerating"] === "false" ? findContentEnd(viewport) : null
  const endTop = end ? getBottomScrollTop(viewport, end) : contentBottomTop
  return { contentBottomTop, reservationTop, followingTop: Math.max(reservationTop, endTop) }
}

/** The scroll offset that shows the latest question at the top. */
export function activeExchangeScrollTop(viewport: HTMLElement): number | null {
  const item = findActiveExchange(viewport)
  if (!item) return null
  const target = findItemTarget(item, item.dataset["chatShellActiveExchange"] ?? "") ?? item
  const inset = findContentStart(viewport)?.getBoundingClientRect().height ?? 0
  return Math.max(0, getScrollTopOf(viewport, target.getBoundingClientRect().top) - inset)
}

/** The scroll offset that brings what is seen at `y` to the viewport's top. */
export function getScrollTopOf(viewport: HTMLElement, y: number): number {
  const translateY = contentTranslateY(getContent(viewport))
  return viewport.scrollTop + y - translateY - viewport.getBoundingClientRect().top
}

const getBottomScrollTop = (viewport: HTMLElement, element: HTMLElement): number =>
  getScrollTopOf(viewport, element.getBoundingClientRect().bottom) - viewport.clientHeight

/** How far the content is from its place while it glides there. */
export function contentTranslateY(content: HTMLElement | null): number {
  const translate = content ? getComputedStyle(content).translate : ""
  const y = Number.parseFloat(translate.split(/\s+/)[1] ?? "")
  return Number.isFinite(y) ? y : 0
}

/** Keeps what stands after a growing answer below the viewport, where it does not dance. */
export function writeBottomFollowGap(
  content: HTMLElement,
  geometry: FollowingGeometry | null,
  follows: boolean
): void {
  const written = content.style.getPropertyValue(BOTTOM_FOLLOW_GAP_PROPERTY)
  if (!follows) {
    if (written) content.style.removeProperty(BOTTOM_FOLLOW_GAP_PROPERTY)
  } else if (geometry) {
    const gap = `${Math.max(0, geometry.reservationTop - geometry.contentBottomTop)}px`
    if (gap !== written) content.style.setProperty(BOTTOM_FOLLOW_GAP_PROPERTY, gap)
  }
}

/** Lets the viewport scroll to the latest exchange and to a held offset, however little lies below. */
export function setContentMinHeight(
  viewport: HTMLElement,
  content: HTMLElement,
  heldScrollTop = 0,
  follows?: boolean
): void {
  const geometry = measureFollowingGeometry(viewport)
  if (follows !== undefined) writeBottomFollowGap(content, geometry, follows)
  const range = Math.max(0, heldScrollTop, geometry?.followingTop ?? 0)
  const minHeight = range > 1 ? `calc(100% + ${range}px)` : ""
  if (content.style.minHeight !== minHeight) content.style.minHeight = minHeight
}
