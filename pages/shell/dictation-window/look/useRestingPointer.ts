import { useEffect, useRef, type RefObject } from "react"
import { pointerInit } from "./pointerInit.ts"
import { useSize } from "./useSize.ts"

/**
 * The pill becomes another one below a pointer that rests, and browsers tell only of pointers that move: the button
 * that has come to lie there hears of it, and says what it does.
 */
export function useRestingPointer(ref: RefObject<HTMLElement | null>): void {
  const size = useSize(ref)
  const last = useRef<PointerEvent | null>(null)
  useEffect(() => {
    const element = ref.current
    const remember = (event: PointerEvent): void => void (last.current = event)
    const forget = (): void => void (last.current = null)
    element?.addEventListener("pointermove", remember)
    element?.addEventListener("pointerleave", forget)
    return () => {
      element?.removeEventListener("pointermove", remember)
      element?.removeEventListener("pointerleave", forget)
    }
  }, [ref])
  useEffect(() => {
    if (!last.current || !size) return
    const { clientX, clientY } = last.current
    const below = document.elementFromPoint(clientX, clientY)
    if (!ref.current?.contains(below)) return
    below?.dispatchEvent(new PointerEvent("pointermove", pointerInit(last.current)))
  }, [ref, size])
}
