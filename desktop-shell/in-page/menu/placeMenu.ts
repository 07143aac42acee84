export interface Place {
  readonly x: number
  readonly y: number
}

export interface Box extends Place {
  readonly width: number
  readonly height: number
}

interface Surroundings {
  readonly window: { readonly width: number; readonly height: number }
  readonly isRightToLeft: boolean
}

/** What stays free between a menu and the window's edge. */
const edge = 4
/** As in menu.css. */
const menuPadding = 4

/** A menu begins at a point and grows away from it, to the side where it has room. */
export function placeAtPoint(
  menu: { readonly width: number; readonly height: number },
  point: Place,
  { window, isRightToLeft }: Surroundings
): Place {
  const before = point.x - menu.width
  return {
    x: isRightToLeft
      ? fit(before, point.x, menu.width, window.width)
      : fit(point.x, before, menu.width, window.width),
    y: fit(point.y, point.y - menu.height, menu.height, window.height)
  }
}

/** A submenu stands beside the entry that opened it, and its own first entry at the same height. */
export function placeBeside(
  menu: { readonly width: number; readonly height: number },
  entry: Box,
  { window, isRightToLeft }: Surroundings
): Place {
  const before = entry.x - menu.width
  const after = entry.x + entry.width
  const top = entry.y - menuPadding
  return {
    x: isRightToLeft
      ? fit(before, after, menu.width, window.width)
      : fit(after, before, menu.width, window.width),
    y: fit(top, top, menu.height, window.height)
  }
}

/** The wanted start, else the other one, else as close to the wanted one as the window allows. */
function fit(wanted: number, other: number, length: number, room: number): number {
  const last = room - edge - length
  for (const start of [wanted, other]) {
    if (start >= edge && start <= last) return start
  }
  return Math.max(edge, Math.min(wanted, last))
}
