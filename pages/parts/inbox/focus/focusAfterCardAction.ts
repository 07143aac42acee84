import { findFirstControl, findFocusable, isFocusLost } from "../../../base/design-system/index.ts"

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
  const row = inTurn.map(findFirstControl).find((found) => found !== undefined)
  const target = row ?? findFocusable(composer, "[contenteditable=true], textarea")[0]
  target?.focus()
}
