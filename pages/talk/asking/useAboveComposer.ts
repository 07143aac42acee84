import { useRef, type KeyboardEvent, type RefObject } from "react"
import { useChatInput } from "../composer/index.ts"
import { sendLettersToComposer } from "./sendLettersToComposer.ts"
import { useCardFocus } from "./useCardFocus.ts"

/** For a card above the composer: its keys work as soon as nobody writes, and letters go on to the composer. */
export function useAboveComposer(): {
  readonly ref: RefObject<HTMLElement | null>
  readonly onKeyDown: (event: KeyboardEvent<HTMLElement>) => void
} {
  const input = useChatInput()
  const ref = useRef<HTMLElement>(null)
  useCardFocus(ref)
  return { ref, onKeyDown: (event) => sendLettersToComposer(event, input.current) }
}
