import { paletteBoundary, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { findOpenModals } from "../../design-system/index.ts"
import type { FocusedBoundary } from "./boundaryMarks.ts"

/** Whether a dialog is open that the command would take its user away from. */
export function leavesOpenModal(
  { boundary, keepsDialogs }: SivoKeybinding,
  focusedBoundaries: readonly Pick<FocusedBoundary, "boundary">[]
): boolean {
  // The palette is closed by its own command.
  const isInPalette = focusedBoundaries.some(
    (focused) => focused.boundary.id === paletteBoundary.id
  )
  return !boundary && !keepsDialogs && !isInPalette && findOpenModals().length > 0
}

/** A dialog closes together with the question whether what was written can go, or this much later. */
const CLOSING_MS = 100

/**
 * Closes the open dialog as Escape does, and tells whether none is left. When the dialog asks whether what was
 * written can go, the answer comes first; who wants to stay hears of nothing more.
 */
export function leaveOpenModal(goOn: (hasClosed: boolean) => void): void {
  const openBefore = findOpenModals().length
  if (openBefore === 0) {
    goOn(true)
    return
  }
  const escape = new KeyboardEvent("keydown", {
    key: "Escape",
    code: "Escape",
    bubbles: true,
    cancelable: true
  })
  const target = document.activeElement ?? document.body
  target.dispatchEvent(escape)
  setTimeout(() => {
    const open = findOpenModals().length
    if (open > openBefore) goOnAfterAnswer(openBefore, goOn)
    else goOn(open === 0)
  })
}

function goOnAfterAnswer(openBefore: number, goOn: (hasClosed: boolean) => void): void {
  const observer = new MutationObserver(() => {
    if (findOpenModals().length > openBefore) return
    observer.disconnect()
    setTimeout(() => {
      if (findOpenModals().length === 0) goOn(true)
    }, CLOSING_MS)
  })
  observer.observe(document.body, {
    attributeFilter: ["data-state"],
    childList: true,
    subtree: true
  })
}
