import type { Disposable } from "./disposables.ts"

const FOCUSABLE =
  'a[href], button:not([disabled]), input:not([disabled]), textarea:not([disabled]), select:not([disabled]), [tabindex]:not([tabindex="-1"]), [contenteditable="true"]'

/** Tab moves between cells, so F6 leads to what comes behind the grid, and with Shift to what comes before. */
export function leaveGridByKey(host: HTMLElement): Disposable {
  const onKeyDown = (event: KeyboardEvent): void => {
    if (event.key !== "F6" || event.ctrlKey || event.altKey || event.metaKey) return
    const others = Array.from(host.ownerDocument.querySelectorAll<HTMLElement>(FOCUSABLE)).filter(
      (element) => !host.contains(element) && element.checkVisibility()
    )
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
