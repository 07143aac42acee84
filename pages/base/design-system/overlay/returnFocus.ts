import { isFocusLost } from "../focus/isFocusLost.ts"
import { controlBesideRow } from "../list/besideRow.ts"

/** Looks for an element at the moment when the focus goes back: it may have been drawn anew. */
export type ReturnFocusTarget = () => Element | null

/** By context menu, which no trigger labels: what had the focus before it opened. */
const focusBeforeMenu = new WeakMap<Element, Element>()

/** For the `ref` of a context menu, which is set before the menu takes the focus. */
export function rememberFocusBefore(menu: Element | null): void {
  const focused = document.activeElement
  if (menu && focused && !menu.contains(focused)) focusBeforeMenu.set(menu, focused)
}

/**
 * Where the focus may go back to, nearest first. A menu item is gone with its menu when the dialog
 * that it opened closes; then the menu's trigger is next, out to that of the outermost menu. Where its
 * row was removed, the next row has it too.
 */
export function getReturnFocusTargets(opener: Element): readonly ReturnFocusTarget[] {
  const targets: ReturnFocusTarget[] = [() => opener]
  const triggerIds = new Set<string>()
  let lastOpener = opener
  let menu = opener.closest('[role="menu"]')
  while (menu) {
    const triggerId = menu.getAttribute("aria-labelledby")
    const trigger = triggerId && document.getElementById(triggerId)
    if (!trigger || triggerIds.has(triggerId)) break
    triggerIds.add(triggerId)
    targets.push(() => document.getElementById(triggerId))
    lastOpener = trigger
    menu = trigger.closest('[role="menu"]')
  }
  const findBesideRow = controlBesideRow(lastOpener)
  if (findBesideRow) targets.push(findBesideRow)
  const before = menu && focusBeforeMenu.get(menu)
  if (before) targets.push(() => before)
  return targets
}

/** Gives the focus to the first target that takes it; false when there is none. */
export function returnFocus(targets: readonly ReturnFocusTarget[]): boolean {
  return targets.some((findTarget) => {
    const target = findTarget()
    if (!(target instanceof HTMLElement || target instanceof SVGElement)) return false
    target.focus({ preventScroll: true })
    return document.activeElement === target
  })
}

/**
 * Whoever deletes what a page shows goes on to another page, and nothing is left there of what had opened
 * the question. The field that this attribute stands around is where people write on a page.
 */
export const findPageField: ReturnFocusTarget = () =>
  isFocusLost()
    ? document.querySelector("[data-page-field] :is([role=textbox], input, textarea)")
    : null
