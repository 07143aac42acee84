import { describeElement, isDisabled } from "./describeElement.ts"
import { boxOf, elementAt, lineageOf } from "./dom.ts"
import {
  notActionable,
  staleRef,
  type NotActionable,
  type PageAnswer,
  type TargetPayload
} from "./messages.ts"
import { PageSight } from "./PageSight.ts"
import { findPageStore, findReferenced } from "./PageStore.ts"
import { roleOf, takesActions } from "./roleOf.ts"

export interface ClickPoint {
  /** In pixels of the window. */
  readonly x: number
  readonly y: number
}

/** Lines of a link that goes over several. */
const MAX_BOXES = 4
/** Parts of a box, the middle first: in a card it may belong to a button of its own. */
const places = [
  [0.5, 0.5],
  [0.1, 0.5],
  [0.5, 0.1],
  [0.9, 0.5],
  [0.5, 0.9],
  [0.05, 0.05]
] as const

/** Brings the element into view, and finds a place where a click is for it and nothing else. */
export function findClickPoint({ target }: TargetPayload): PageAnswer<ClickPoint> | NotActionable {
  const element = findReferenced(findPageStore(), target)
  if (!element) return staleRef
  if (isDisabled(element)) return notActionable("The element is disabled")
  if (!isWithinWindow(boxOf(element))) {
    element.scrollIntoView({ block: "center", inline: "center", behavior: "instant" })
  }
  const sight = new PageSight()
  const boxes = [...element.getClientRects()]
    .filter(({ width, height }) => width > 0 && height > 0)
    .slice(0, MAX_BOXES)
  if (boxes.length === 0) return notActionable("The element cannot be seen")
  let cover: Element | null = null
  for (const { left, top, width, height } of boxes) {
    for (const [across, down] of places) {
      const x = left + width * across
      const y = top + height * down
      const hit = elementAt(x, y)
      if (hit && isFor(element, hit, sight)) return { status: "ok", x, y }
      cover ??= hit
    }
  }
  return notActionable(
    cover
      ? `The element is covered by ${nameCover(cover, sight)}`
      : "The element is outside of what the page can show"
  )
}

const isWithinWindow = ({ left, top, right, bottom }: DOMRect): boolean =>
  left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight

/** Whether a click on `hit` reaches the element before anything else that takes clicks. */
function isFor(element: Element, hit: Element, sight: PageSight): boolean {
  for (const outer of lineageOf(hit)) {
    if (outer === element) return true
    if (outer instanceof HTMLLabelElement && outer.control === element) return true
    const role = roleOf(outer, sight)
    if (role !== null && takesActions(role)) return false
  }
  return false
}

function nameCover(cover: Element, sight: PageSight): string {
  for (const outer of lineageOf(cover)) {
    const description = describeElement(outer, sight)
    if (description) return [description.role, JSON.stringify(description.name)].join(" ")
  }
  return "something else"
}
