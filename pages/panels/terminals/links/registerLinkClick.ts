/*
 * Turns a click into a buffer position and looks there for a link: first one that the running
 * program declared, then a web address found in the text. What it finds goes to `openUri` only if
 * its scheme passes `isOpenableLink`.
 */
import type { Terminal } from "@xterm/xterm"
import { isWebUrl, parseExternalAppUrl } from "#shared/desktop/links/index.ts"
import { cellFromClient } from "../selection/cellFromClient.ts"
import { findUrls } from "./findUrls.ts"
import { hyperlinkAt } from "./hyperlinkAt.ts"
import type { LinkPosition } from "./positionAt.ts"

/** Opens links that are clicked with Ctrl or Command held. Gives the function that ends it. */
export function registerLinkClick(
  host: HTMLElement,
  terminal: Terminal,
  openUri: (url: string) => unknown
): () => void {
  const click = (event: MouseEvent): void => {
    if (event.button !== 0 || !(event.ctrlKey || event.metaKey)) return
    const cell = cellFromClient(terminal, event.clientX, event.clientY)
    if (!cell) return
    // The buffer counts from the top of the scrollback: with `viewportY` 200, screen row 3 is row
    // 203.
    const place = { x: cell.col, y: terminal.buffer.active.viewportY + cell.row }
    const target = hyperlinkAt(terminal, place.y, place.x) ?? urlAt(terminal, place)
    if (target === null) return
    // From here the click is used up, even when the target is then refused.
    event.preventDefault()
    event.stopImmediatePropagation()
    if (isOpenableLink(target)) void openUri(target)
  }
  host.addEventListener("click", click, true)
  return () => host.removeEventListener("click", click, true)
}

function urlAt({ buffer }: Terminal, place: LinkPosition): string | null {
  const links = findUrls(buffer.active, place.y)
  const link = links?.find(
    ({ range }) =>
      comparePositions(range.start, place) <= 0 && comparePositions(place, range.end) <= 0
  )
  return link?.text ?? null
}

/**
 * Rows count before columns: in a link from row 4, column 70 to row 5, column 10, row 5, column 3
 * lies inside.
 */
const comparePositions = (one: LinkPosition, other: LinkPosition): number =>
  one.y - other.y || one.x - other.x

/** Pages, files and what another program of the user opens. All else has no business in a terminal. */
function isOpenableLink(target: string): boolean {
  const url = URL.parse(target)
  if (!url) return false
  return isWebUrl(url) || url.protocol === "file:" || parseExternalAppUrl(target) !== null
}
