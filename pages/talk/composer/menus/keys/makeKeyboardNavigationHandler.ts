/*
 * Builds a single key handler out of optional ones per key: the pressed key is looked up in a
 * fixed map, and the handler of that name is called with the same event.
 */
import type { KeyboardEvent } from "react"

type KeyHandler = (event: KeyboardEvent<HTMLElement>) => void

export interface KeyboardNavigationHandlers {
  readonly onEnter?: KeyHandler | undefined
  readonly onSpace?: KeyHandler | undefined
  readonly onArrowUp?: KeyHandler | undefined
  readonly onArrowDown?: KeyHandler | undefined
  readonly onArrowLeft?: KeyHandler | undefined
  readonly onArrowRight?: KeyHandler | undefined
}

const handlerNames: ReadonlyMap<string, keyof KeyboardNavigationHandlers> = new Map([
  ["Enter", "onEnter"],
  [" ", "onSpace"],
  ["ArrowUp", "onArrowUp"],
  ["ArrowDown", "onArrowDown"],
  ["ArrowLeft", "onArrowLeft"],
  ["ArrowRight", "onArrowRight"]
])

/** One handler for the keys that move through a list. The others go their usual way. */
export const makeKeyboardNavigationHandler =
  (handlers: KeyboardNavigationHandlers): KeyHandler =>
  (event) => {
    // A key outside the map, or one without a handler, leaves the event untouched. Stopping the
    // browser's default, such as scrolling, is left to the handler that is called.
    const name = handlerNames.get(event.key)
    if (name) handlers[name]?.(event)
  }
