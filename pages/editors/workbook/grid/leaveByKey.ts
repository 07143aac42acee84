import { findTabStops } from "../../../base/design-system/index.ts"
import type { Disposable } from "../univer/disposables.ts"

/** Tab moves between cells, so F6 leads to what comes behind the grid, and with Shift to what comes before. */
export function leaveGridByKey(host: HTMLElement): Disposable {
  const onKeyDown = (event: KeyboardEvent): void => {
    if (event.key !== "F6" || event.ctrlKey || event.altKey || event.metaKey) return
    const others = findTabStops(host.ownerDocument).filter((element) => !host.contains(element))
    const isBefore = (element: HTMLElement): boolean =>
      Boolean(host.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_PRECEDING)
    const next = event.shiftKey
      ? (others.findLast(isBefore) ?? others.at(-1))
      : (others.find((element) => !isBefore(element)) ?? others[0])
    if (!next) return
    event.preventDefault()
    event.stopPropagation()
    next.focus()
  }
  host.addEventListener("keydown", onKeyDown, true)
  return { dispose: () => host.removeEventListener("keydown", onKeyDown, true) }
}
