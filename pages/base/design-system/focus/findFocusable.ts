const FOCUSABLE = [
  "a[href]",
  "button",
  "input:not([type=hidden])",
  "select",
  "textarea",
  "summary",
  "iframe",
  "[contenteditable]:not([contenteditable=false])",
  "[tabindex]"
].join()

/**
 * What can take the focus inside of `root`, in the order of the page: nothing that is hidden or switched off.
 * A `selector` chooses among it.
 */
export function findFocusable(root: ParentNode | null | undefined, selector = "*"): HTMLElement[] {
  const found = root?.querySelectorAll<HTMLElement>(`:is(${FOCUSABLE}):is(${selector})`) ?? []
  return Array.from(found).filter(canTakeFocus)
}

/** The same without what only scripts and arrow keys lead to, such as the other tabs of a strip. */
export const findTabStops = (
  root: ParentNode | null | undefined,
  selector?: string
): HTMLElement[] => findFocusable(root, selector).filter(isInTabOrder)

/**
 * Where somebody begins who is led to `root`. Any of several choices will do: when they have just come, none of
 * them is a tab stop yet.
 */
export const findFirstControl = (root: ParentNode): HTMLElement | undefined =>
  findFocusable(root, "a, button, input, select, textarea, [contenteditable], [tabindex='0']")[0]

export const isTabStop = (element: Element): boolean =>
  element.matches(FOCUSABLE) && isInTabOrder(element) && canTakeFocus(element)

/** For an element that had the focus before. */
export const canTakeFocus = (element: Element): boolean =>
  !element.matches(":disabled, [inert], [inert] *") &&
  element.checkVisibility({ visibilityProperty: true })

/** Without the attribute it is. */
const isInTabOrder = (element: Element): boolean => Number(element.getAttribute("tabindex")) >= 0
