import type { KeyboardEvent } from "react"
import type { ChatInputHandle } from "../composer/index.ts"

/** Whoever writes while a card has the focus means the composer. The letter follows the focus. */
export function sendLettersToComposer(
  { key, ctrlKey, metaKey, altKey, nativeEvent, target }: KeyboardEvent<HTMLElement>,
  composer: ChatInputHandle | null
): void {
  const isLetter = key.length === 1 && key !== " " && !ctrlKey && !metaKey && !altKey
  const isInField = target instanceof HTMLInputElement
  if (isLetter && !isInField && !nativeEvent.isComposing) composer?.focus("end")
}
