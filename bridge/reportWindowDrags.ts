/*
 * Follows the pointer and reports starts, moves and double clicks on the parts that move the
 * window. A move is reported only while a hold that began on such a part lasts.
 */
import {
  WindowControlChannels,
  WindowDragReports,
  type WindowDragReport
} from "#shared/desktop/shell/channels.ts"
import { isWindowDragHit } from "./isWindowDragHit.ts"

/** Lets the user move the window by those parts of the page that are there for it. */
export function reportWindowDrags(): void {
  let isHeld = false
  window.addEventListener("pointerdown", (event) => {
    isHeld = event.button === 0 && isHit(event)
    if (isHeld) report(WindowDragReports.START, event)
  })
  window.addEventListener("pointermove", (event) => {
    // Asks for the left button alone. A release outside the page is noticed at the next move, and
    // a lost hold returns only with a new press.
    isHeld &&= event.buttons === 1
    if (isHeld) report(WindowDragReports.MOVE, event)
  })
  window.addEventListener("dblclick", (event) => {
    if (isHit(event)) report(WindowDragReports.DOUBLE_CLICK, event)
  })
}

function isHit({ target, clientX, clientY }: MouseEvent): boolean {
  return isWindowDragHit(target, clientX, clientY)
}

function report(what: WindowDragReport, { screenX, screenY }: MouseEvent): void {
  desktopShell.send(WindowControlChannels.WINDOW_DRAG, what, { x: screenX, y: screenY })
}
