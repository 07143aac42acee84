import { paletteBoundary, type SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { findOpenModal } from "../../design-system/index.ts"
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
  return !boundary && !keepsDialogs && !isInPalette && findOpenModal() !== null
}

/** Closes the dialog as Escape does. It may ask whether what was written can go, and then nothing follows. */
export function leaveOpenModal(goOn: () => void): void {
  const escape = new KeyboardEvent("keydown", {
    key: "Escape",
    code: "Escape",
    bubbles: true,
    cancelable: true
  })
  const target = document.activeElement ?? document.body
  target.dispatchEvent(escape)
  setTimeout(() => {
    if (!findOpenModal()) goOn()
  })
}
