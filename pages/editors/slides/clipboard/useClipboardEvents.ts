import { type RefObject, useEffect, useEffectEvent } from "react"

export interface ClipboardHandlers {
  readonly copy: (event: ClipboardEvent) => void
  readonly cut: (event: ClipboardEvent) => void
  readonly paste: (event: ClipboardEvent) => void
}

/**
 * Hears of copies and pastes while the focus is in a place. The browser tells them where text was selected
 * last, which may be anywhere on the page.
 */
export function useClipboardEvents(
  place: RefObject<HTMLElement | null>,
  handlers: ClipboardHandlers
): void {
  const hear = useEffectEvent((event: ClipboardEvent) => {
    if (event.defaultPrevented || !place.current?.contains(document.activeElement)) return
    handlers[event.type as keyof ClipboardHandlers](event)
  })
  useEffect(() => {
    const types = ["copy", "cut", "paste"] as const
    const listen = (event: ClipboardEvent): void => hear(event)
    for (const type of types) document.addEventListener(type, listen)
    return () => {
      for (const type of types) document.removeEventListener(type, listen)
    }
  }, [])
}
