import { useEffect, useLayoutEffect, useRef, type RefObject } from "react"
import { useSivoStableCallback } from "../../base/design-system/index.ts"
import { isBlank, useChatInput, isOverlayInUse } from "../composer/index.ts"
import { isInSight } from "./isInSight.ts"

/** Nobody who is writing pauses for less. */
const quietMs = 800

/**
 * Gives a new card the focus, once, as soon as nobody writes: its keys then answer it. Whoever has begun
 * a message keeps the focus. When the card goes, the composer has it again.
 */
export function useCardFocus(card: RefObject<HTMLElement | null>): void {
  const input = useChatInput()
  const isDone = useRef(false)

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const wait = (): void => {
      clearTimeout(timer)
      if (!isDone.current) timer = setTimeout(take, quietMs)
    }
    const take = (): void => {
      const focused = document.activeElement
      const isFree =
        focused === document.body ||
        input.current?.hasFocus() ||
        // The composer's buttons stand beside the cards above it.
        card.current?.parentElement?.contains(focused)
      const message = input.current?.getValues().message ?? []
      if (!isFree || isOverlayInUse() || !isBlank(message) || !isInSight(card.current)) return
      isDone.current = true
      card.current?.focus({ preventScroll: true })
    }
    wait()
    addEventListener("keydown", wait, { capture: true })
    return () => {
      clearTimeout(timer)
      removeEventListener("keydown", wait, { capture: true })
    }
  }, [card, input])

  const giveBack = useSivoStableCallback(() => input.current?.focus("end"))
  useLayoutEffect(() => {
    const element = card.current
    return () => {
      // Still in the page at this moment, so the focus is where the user left it.
      if (element?.contains(document.activeElement)) giveBack()
    }
  }, [card, giveBack])
}
