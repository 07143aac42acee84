import { isFocusLost } from "./isFocusLost.ts"

const FOCUSABLE = "button:enabled, a[href], [tabindex='0']"
const EDITABLE = "[contenteditable='true'], textarea:enabled"

/**
 * For lists whose cards stand open one below the other, as items with `data-ask-id` and, as long as they
 * wait, `data-open`. Goes on to the next card that waits, then to those before it, then to the composer.
 */
export function focusAfterCardAction(
  list: HTMLElement,
  composer: HTMLElement | null,
  answeredId: string
): void {
  if (!isFocusLost()) return
  const cards = [...list.querySelectorAll<HTMLElement>("li[data-ask-id][data-open]")]
  const place = cards.findIndex(({ dataset }) => dataset["askId"] === answeredId)
  const inTurn = place === -1 ? cards : [...cards.slice(place + 1), ...cards.slice(0, place)]
  const row = inTurn
    .map((card) => card.querySelector<HTMLElement>(FOCUSABLE))
    .find((found) => found !== null)
  const target = row ?? composer?.querySelector<HTMLElement>(EDITABLE)
  target?.focus()
}
