import { type RefObject, useEffect, useEffectEvent } from "react"

/**
 * Hears of a press outside these places before anybody else does: it may select something else, and what was
 * chosen until then is meant for what was selected.
 */
export function usePressElsewhere(
  isListening: boolean,
  places: readonly RefObject<Element | null>[],
  onPress: () => void
): void {
  const hear = useEffectEvent(({ target }: PointerEvent) => {
    if (!places.some(({ current }) => current?.contains(target as Node))) onPress()
  })
  useEffect(() => {
    if (!isListening) return undefined
    const press = (event: PointerEvent): void => hear(event)
    document.addEventListener("pointerdown", press, { capture: true })
    return () => document.removeEventListener("pointerdown", press, { capture: true })
  }, [isListening])
}
