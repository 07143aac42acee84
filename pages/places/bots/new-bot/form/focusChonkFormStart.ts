import { BLANK_SELECTOR, focusAtEnd, NAME_BLANK } from "./Blank.ts"

/** Stands on a form, and says where one begins in it: "name" or "hero". */
export const START_ATTRIBUTE = "data-chonk-start"

/** Gives the focus to the form inside `root`. False when there is none. */
export function focusChonkFormStart(root: ParentNode, options?: FocusOptions): boolean {
  const start = root.querySelector<HTMLElement>(`[${START_ATTRIBUTE}]`)
  if (!start) return false
  const name = start.querySelector<HTMLElement>(`${BLANK_SELECTOR}[data-blank=${NAME_BLANK}]`)
  if (start.getAttribute(START_ATTRIBUTE) === "name" && name) focusAtEnd(name)
  else start.focus(options)
  return true
}
