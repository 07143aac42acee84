import type { SyntheticEvent } from "react"

/** The nearest element around this one that matches, also outside of the shadow tree that it stands in. */
export function closestAcrossShadowRoots(element: Element, selector: string): Element | null {
  for (let next: Element | null = element; next; next = parentAcrossShadowRoots(next)) {
    if (next.matches(selector)) return next
  }
  return null
}

function parentAcrossShadowRoots(element: Element): Element | null {
  const root = element.getRootNode()
  return (
    element.assignedSlot ?? element.parentElement ?? (root instanceof ShadowRoot ? root.host : null)
  )
}

/** Who gets the focus back from what the event opens. */
export function getOpener(event: Event | SyntheticEvent): HTMLElement | null {
  const { activeElement } = document
  const path = ("nativeEvent" in event ? event.nativeEvent : event).composedPath()
  const opener = activeElement && path.includes(activeElement) ? activeElement : event.currentTarget
  return opener instanceof HTMLElement ? opener : null
}
