/*
 * Listens for Escape on the window while a tool is armed, and calls onDisarm unless the key is
 * already handled or pressed in a text field.
 */
import { useEffect, useEffectEvent } from "react"

/** Escape puts a tool down, unless the key is for somebody else. */
export function usePresentationToolEscape({
  isToolArmed,
  onDisarm
}: {
  readonly isToolArmed: boolean
  readonly onDisarm: () => void
}): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== "Escape" || event.defaultPrevented || takesText(event.target)) return
    event.preventDefault()
    event.stopPropagation()
    onDisarm()
  })
  useEffect(() => {
    if (!isToolArmed) return undefined
    const listen = (event: KeyboardEvent): void => press(event)
    // Capturing on the window comes before handlers on elements, so stopPropagation keeps the same
    // Escape from them.
    addEventListener("keydown", listen, { capture: true })
    return () => removeEventListener("keydown", listen, { capture: true })
  }, [isToolArmed])
}

export const takesText = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest("input, textarea, [contenteditable]") !== null
