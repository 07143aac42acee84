import { useEffect } from "react"
import { canTakeFocus, findTabStops } from "../../../base/design-system/index.ts"

/** Title bar, sidebar, page, what stands beside a conversation, and the panels beside the page. */
const AREAS =
  "header:not(header *, main *, aside *), [data-sidebar=sidebar], main, [data-side-panel], [data-panel-content]"
/** Beside an open dialog nothing can be reached. */
const CLOSED = "[aria-hidden=true]"

/** F6 leads to the next area of the window, and with Shift to the one before: to where the focus was there last. */
export function useAreaKeys(): void {
  useEffect(() => {
    const lastFocused = new WeakMap<Element, Element>()
    const ended = new AbortController()
    const { signal } = ended
    const remember = ({ target }: FocusEvent): void => {
      const area = target instanceof Element && target.closest(AREAS)
      if (area) lastFocused.set(area, target)
    }
    const followKey = (event: KeyboardEvent): void => {
      if (event.key !== "F6" || event.defaultPrevented) return
      if (event.ctrlKey || event.altKey || event.metaKey) return
      const areas = [...document.querySelectorAll(AREAS)]
      const current = areas.findIndex((area) => area === document.activeElement?.closest(AREAS))
      const others = [...areas.slice(current + 1), ...areas.slice(0, Math.max(0, current))]
      const ways = event.shiftKey ? others.toReversed() : others
      for (const area of ways) {
        const target = findTarget(area, lastFocused.get(area))
        if (!target) continue
        event.preventDefault()
        target.focus()
        return
      }
    }
    addEventListener("focusin", remember, { signal })
    addEventListener("keydown", followKey, { signal })
    return () => ended.abort()
  }, [])
}

const findTarget = (area: Element, last: Element | undefined): HTMLElement | undefined =>
  [...(last && canTakeFocus(last) ? [last] : []), ...findTabStops(area)].find(
    (element): element is HTMLElement =>
      element instanceof HTMLElement && element.closest(AREAS) === area && !element.closest(CLOSED)
  )
