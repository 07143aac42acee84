import type { KeyboardEvent } from "react"
import { findFocusable } from "../../../base/design-system/index.ts"

/** The choices of a row count as one stop: inside of it other keys lead on. */
const isChoiceBeside = (target: Element, stop: Element): boolean =>
  stop.matches("[role=radio]") && stop.parentElement === target.parentElement

/** Leads to the next control of the menu that has the handler, or with -1 to the one before. */
export function moveFocus(event: KeyboardEvent<HTMLElement>, step: 1 | -1): void {
  const { currentTarget: menu, target } = event
  if (!(target instanceof Element)) return
  const others = findFocusable(menu, "a, button, input").filter(
    (stop) => stop !== target && !isChoiceBeside(target, stop)
  )
  const isAfter = (stop: Element): boolean =>
    (target.compareDocumentPosition(stop) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0
  const next = step === 1 ? others.find(isAfter) : others.findLast((stop) => !isAfter(stop))
  if (!next) return
  event.preventDefault()
  next.focus()
}
