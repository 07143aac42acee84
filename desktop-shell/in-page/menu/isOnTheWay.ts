import type { Box, Place } from "./placeMenu.ts"

/**
 * Whether the pointer, on its way from an entry to that entry's submenu, still lies between the two:
 *
 *     from ·------___
 *           \        | submenu
 *            · to    |
 *
 * Other entries under it are then only passed, not meant.
 */
export function isOnTheWay(from: Place, to: Place, submenu: Box): boolean {
  const isAfter = submenu.x + submenu.width / 2 > from.x
  const nearSide = isAfter ? submenu.x : submenu.x + submenu.width
  const travelled = (to.x - from.x) / (nearSide - from.x)
  if (travelled <= 0 || travelled > 1) return false
  const top = from.y + (submenu.y - from.y) * travelled
  const bottom = from.y + (submenu.y + submenu.height - from.y) * travelled
  return to.y >= top && to.y <= bottom
}
