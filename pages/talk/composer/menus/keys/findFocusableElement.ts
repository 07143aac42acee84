import { findTabStops, isTabStop } from "../../../../base/design-system/index.ts"

/** Goes on the element that a walk with the arrow keys stays in. */
export const navigationBoundary = { "data-navigation-boundary": "" } as const

/** Arrow keys pass by what can't be chosen now, though the Tab key stops there. */
const CHOOSABLE = ":not([aria-disabled=true])"

export interface FocusLookup {
  readonly lookup: "forward" | "backward"
  /** False lets the walk leave its list. */
  readonly bounded?: boolean
}

/** The element that comes next on the page, or came before. What stands inside `element` is passed by. */
export function findFocusableElement(
  element: Element | null,
  { lookup, bounded = true }: FocusLookup
): HTMLElement | null {
  let current = element
  while (current && current !== document.body) {
    current = step(current, lookup, bounded)
    const isTarget = current?.matches(CHOOSABLE) && isTabStop(current)
    const target = isTarget ? current : findTabStops(current, CHOOSABLE)[0]
    if (target instanceof HTMLElement && !element?.contains(target)) return target
  }
  return null
}

function step(element: Element, lookup: FocusLookup["lookup"], bounded: boolean): Element | null {
  const sibling = lookup === "forward" ? element.nextElementSibling : element.previousElementSibling
  if (sibling) return sibling
  const parent = element.parentElement
  return bounded && parent?.matches("[data-navigation-boundary]") ? null : parent
}

export const focusNextFocusableElement = (element: Element | null): void =>
  findFocusableElement(element, { lookup: "forward" })?.focus()

export const focusPreviousFocusableElement = (element: Element | null): void =>
  findFocusableElement(element, { lookup: "backward" })?.focus()

/** For whoever enters a list from outside. */
export const focusFirstFocusableElement = (list: Element | null): void =>
  findTabStops(list, CHOOSABLE)[0]?.focus()

export const focusLastFocusableElement = (list: Element | null): void =>
  findTabStops(list, CHOOSABLE).at(-1)?.focus()
