import { isDisabled } from "./describeElement.ts"
import { findFocused, hasAttribute, lineageOf } from "./dom.ts"
import {
  notActionable,
  staleRef,
  type FillTargetPayload,
  type NotActionable,
  type PageAnswer
} from "./messages.ts"
import { findPageStore, findReferenced } from "./PageStore.ts"
import { isEditingHost } from "./roleOf.ts"

export interface FillTarget {
  /** There is something in the field that has to go before anything is typed. */
  readonly shouldClear: boolean
}

/** Gives the keyboard to a field that takes text. */
export function prepareFillTarget({
  target,
  clear
}: FillTargetPayload): PageAnswer<FillTarget> | NotActionable {
  const element = findField(target)
  if (element === undefined) return staleRef
  if (element === null) return notActionable("No field has the focus")
  if (isDisabled(element)) return notActionable("The field is disabled")
  if (hasAttribute(element, "readonly")) return notActionable("The field cannot be changed")
  const text = textIn(element)
  if (text === null) return notActionable("The element takes no text")
  if (findFocused() !== element) (element as HTMLElement).focus()
  const isReady = [...lineageOf(findFocused())].includes(element)
  if (!isReady) return notActionable("The page does not let the field have the focus")
  return { status: "ok", shouldClear: clear && text !== "" }
}

/** Undefined when the reference is stale, null when no element has the keyboard. */
export const findField = (target: string | undefined): Element | null | undefined =>
  target === undefined ? findFocused() : findReferenced(findPageStore(), target)

const TYPED_INPUTS: ReadonlySet<string> = new Set([
  "email",
  "number",
  "password",
  "search",
  "tel",
  "text",
  "url"
])

/** Null when nothing can be typed there. */
function textIn(element: Element): string | null {
  if (element instanceof HTMLTextAreaElement) return element.value
  if (element instanceof HTMLInputElement) {
    // A number that is typed halfway has no value yet.
    return TYPED_INPUTS.has(element.type)
      ? element.value || (element.validity.badInput ? "?" : "")
      : null
  }
  return element instanceof HTMLElement && (element.isContentEditable || isEditingHost(element))
    ? (element.textContent ?? "")
    : null
}
