import { type RefObject, useEffect, useEffectEvent } from "react"
import { takesText } from "../surface/usePresentationToolEscape.ts"

export interface ClipboardHandlers {
  readonly copy: (event: ClipboardEvent) => void
  readonly cut: (event: ClipboardEvent) => void
  readonly paste: (event: ClipboardEvent) => void
}

/**
 * Hears of copies while the focus is in a place, and of pastes while it is anywhere in the editor: what was copied
 * says itself whether it goes onto a slide or between slides. The browser tells them where text was selected last,
 * which may be anywhere on the page.
 */
export function useClipboardEvents(
  place: RefObject<HTMLElement | null>,
  handlers: ClipboardHandlers
): void {
  const hear = useEffectEvent((event: ClipboardEvent) => {
    const { activeElement } = document
    const isPaste = event.type === "paste" && !takesText(activeElement)
    const heard = isPaste ? place.current?.closest("[data-deck-editor]") : place.current
    if (event.defaultPrevented || !heard?.contains(activeElement)) return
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
