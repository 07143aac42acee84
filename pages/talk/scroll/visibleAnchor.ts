import { getScrollTopOf } from "./followingGeometry.ts"
import {
  awaitsContent,
  CONTENT_END_ANCHOR_KEY,
  findContentEnd,
  findIntrinsicContent,
  findItemElement,
  findItems
} from "./markers.ts"

/** Something seen in the viewport, which keeps its place there when sizes around it change. */
export interface VisibleAnchor {
  readonly itemKey: string
  readonly element: HTMLElement
  /** From the viewport's top to the element's. */
  readonly top: number
  /** From the viewport's top to the item's. Serves when the element has gone. */
  readonly itemTop: number
  /** With "end", `top` leads to the element's bottom. */
  readonly edge: "start" | "end"
  /** Something in view is still to come, and may then be what is read first. */
  readonly isPreliminary?: boolean
  /** The items behind it, with their tops: they serve when the item has gone, too. */
  readonly next?: readonly ItemPlace[]
}

/**
 * What a reader looks at first: the first thing that begins in view, or else what covers the view. Nobody
 * reads what is still to come, as long as there is something else.
 */
export function findVisibleAnchor(viewport: HTMLElement): VisibleAnchor | null {
  const viewportRect = viewport.getBoundingClientRect()
  const seen = findSeenItems(viewport, viewportRect)
  const first = seen.find((item) => isReadable(item, viewportRect)) ?? seen[0]
  if (!first) return null
  const start = visibleElementAtViewportStart(viewportRect, first, first.getBoundingClientRect())
  const element = findFirstToBegin(viewport, start, viewportRect) ?? start
  const item = element.closest<HTMLElement>("[data-conversation-item-key]") ?? first
  return {
    itemKey: item.dataset["conversationItemKey"] ?? "",
    element,
    top: element.getBoundingClientRect().top - viewportRect.top,
    itemTop: item.getBoundingClientRect().top - viewportRect.top,
    edge: "start",
    isPreliminary: seen.some(awaitsContent)
  }
}

/** In pixels: of what is cut off at the top, less than that is only the margin and the buttons. */
const READABLE_HEIGHT = 48

const isReadable = (item: HTMLElement, { top }: DOMRect): boolean =>
  !awaitsContent(item) && item.getBoundingClientRect().bottom - top >= READABLE_HEIGHT

function findSeenItems(viewport: HTMLElement, { top, bottom }: DOMRect): HTMLElement[] {
  const items = findItems(viewport)
  const first = items.findIndex((item) => item.getBoundingClientRect().bottom > top + 1)
  if (first < 0) return []
  const next = items.findIndex(
    (item, index) => index > first && item.getBoundingClientRect().top >= bottom
  )
  return items.slice(first, next < 0 ? items.length : next)
}

/** The innermost element in the middle of the view, or nearest to it. */
export function scrollAnchorOf(viewport: HTMLElement): VisibleAnchor | null {
  const { top } = viewport.getBoundingClientRect()
  const middle = top + viewport.clientHeight / 2
  const items = findItems(viewport)
  const [above, below] = splitAt(items, middle)
  const item = nearest(
    [below.find(hasHeight), above.findLast(hasHeight)].filter((found) => found !== undefined),
    middle
  )
  if (!item) return null
  let element = item
  for (let inner: HTMLElement | null = item; inner; inner = nearest(inner.children, middle)) {
    element = inner
  }
  const at = items.indexOf(item)
  const placeOf = (shown: HTMLElement): ItemPlace => ({
    itemKey: shown.dataset["conversationItemKey"] ?? "",
    itemTop: shown.getBoundingClientRect().top - top
  })
  return {
    ...placeOf(item),
    element,
    top: element.getBoundingClientRect().top - top,
    edge: "start",
    next: items.slice(at + 1, at + 1 + NEXT_COUNT).map(placeOf)
  }
}

type ItemPlace = Pick<VisibleAnchor, "itemKey" | "itemTop">
const NEXT_COUNT = 3

const hasHeight = (item: HTMLElement): boolean => item.getBoundingClientRect().height > 0

/** Those that end above `y`, and the others. Few are measured: there may be many. */
function splitAt(items: readonly HTMLElement[], y: number) {
  let [low, high] = [0, items.length]
  while (low < high) {
    const middle = Math.floor((low + high) / 2)
    if (items[middle]!.getBoundingClientRect().bottom > y) high = middle
    else low = middle + 1
  }
  return [items.slice(0, low), items.slice(low)] as const
}

/** Of two at the same distance the first. What has no height is nowhere. */
function nearest(elements: Iterable<Element>, y: number): HTMLElement | null {
  let [found, least]: [HTMLElement | null, number] = [null, Infinity]
  for (const element of elements) {
    const { top, bottom, height } = element.getBoundingClientRect()
    const distance = Math.max(0, top - y, y - bottom)
    if (height === 0 || distance >= least || !(element instanceof HTMLElement)) continue
    ;[found, least] = [element, distance]
  }
  return found
}

/** Keeps the end of the content in place. */
export function findEndAnchor(viewport: HTMLElement): VisibleAnchor | null {
  const element = findContentEnd(viewport)
  if (!element) return null
  const { top } = viewport.getBoundingClientRect()
  const end = element.getBoundingClientRect()
  return {
    itemKey: CONTENT_END_ANCHOR_KEY,
    element,
    top: end.bottom - top,
    itemTop: end.top - top,
    edge: "end"
  }
}

/** The scroll offset that brings the anchor back to where it was seen. */
export function anchoredScrollTop(
  viewport: HTMLElement,
  anchor: VisibleAnchor | null
): number | null {
  const item = anchor && findItemElement(viewport, anchor.itemKey)
  if (!item) return nextScrollTop(viewport, anchor?.next)
  if (!isMeasurableAnchorElement(anchor.element, item)) {
    return getScrollTopOf(viewport, item.getBoundingClientRect().top) - anchor.itemTop
  }
  const { top, bottom } = anchor.element.getBoundingClientRect()
  return getScrollTopOf(viewport, anchor.edge === "end" ? bottom : top) - anchor.top
}

function nextScrollTop(viewport: HTMLElement, next: VisibleAnchor["next"] = []): number | null {
  for (const { itemKey, itemTop } of next) {
    const item = findItemElement(viewport, itemKey)
    if (item) return getScrollTopOf(viewport, item.getBoundingClientRect().top) - itemTop
  }
  return null
}

/** The browser does not lay out what is in items far from the view. */
const isMeasurableAnchorElement = (element: HTMLElement, item: HTMLElement): boolean =>
  element === item ||
  (item.contains(element) &&
    hasLayoutBox(element) &&
    element.checkVisibility({ contentVisibilityAuto: true }))

const hasLayoutBox = (element: Element): boolean => element.getClientRects().length > 0

/** The innermost element at the upper edge of what is seen of an item. */
export function visibleElementAtViewportStart(
  viewportRect: DOMRect,
  itemElement: HTMLElement,
  itemRect: DOMRect
): HTMLElement {
  const { clientWidth, clientHeight } = document.documentElement
  const left = Math.max(0, viewportRect.left, itemRect.left)
  const right = Math.min(clientWidth, viewportRect.right, itemRect.right)
  const top = Math.max(0, viewportRect.top, itemRect.top)
  const bottom = Math.min(clientHeight, viewportRect.bottom, itemRect.bottom)
  if (right - left <= 1 || bottom - top <= 1) return itemElement
  let element = document.elementFromPoint((left + right) / 2, top + 1)
  while (element && element !== itemElement && !hasLayoutBox(element)) {
    element = element.parentElement
  }
  return element instanceof HTMLElement && itemElement.contains(element) ? element : itemElement
}

/**
 * An element that is cut off at the top may still grow up there, when a picture arrives or its lines
 * wrap anew. What begins after it stands for what is read.
 */
function findFirstToBegin(
  viewport: HTMLElement,
  from: HTMLElement,
  { top, bottom }: DOMRect
): HTMLElement | null {
  if (from.getBoundingClientRect().top >= top) return from
  const walker = document.createTreeWalker(
    findIntrinsicContent(viewport) ?? viewport,
    NodeFilter.SHOW_ELEMENT,
    (node) => {
      if (!(node instanceof HTMLElement)) return NodeFilter.FILTER_REJECT
      const rect = node.getBoundingClientRect()
      if (rect.bottom <= top || awaitsContent(node)) return NodeFilter.FILTER_REJECT
      return rect.top >= top ? NodeFilter.FILTER_ACCEPT : NodeFilter.FILTER_SKIP
    }
  )
  walker.currentNode = from
  const next = walker.nextNode() as HTMLElement | null
  return next && next.getBoundingClientRect().top < bottom ? next : null
}
