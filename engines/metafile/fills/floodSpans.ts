import { SpanList } from "../pixels/SpanList.ts"

/** One flag a pixel, row by row: 1 where a fill may go. */
export type OpenPixels = Uint8Array

/** Pixels are asked for in squares of this side, so that a fill costs what it fills. */
export const TILE = 64

/**
 * The pixels that hang together with one, on a surface of the given size. `load` tells which pixels of a
 * tile are open, from its first column and row on; null ends the fill.
 */
export function floodSpans(
  seedX: number,
  seedY: number,
  w: number,
  h: number,
  load: (x: number, y: number) => OpenPixels | null
): SpanList {
  const spans = new SpanList()
  const tilesAcross = Math.ceil(w / TILE)
  const tiles = new Map<number, OpenPixels>()
  let hasEnded = false
  let tile: OpenPixels | undefined
  let tileKey = -1
  const isOpen = (x: number, y: number): boolean => {
    if (x < 0 || y < 0 || x >= w || y >= h || hasEnded) return false
    const key = Math.floor(y / TILE) * tilesAcross + Math.floor(x / TILE)
    if (key !== tileKey) {
      const loaded = tiles.get(key) ?? load(x - (x % TILE), y - (y % TILE))
      if (!loaded) {
        hasEnded = true
        return false
      }
      tiles.set(key, loaded)
      tile = loaded
      tileKey = key
    }
    return tile![(y % TILE) * TILE + (x % TILE)] === 1
  }
  const waiting = [seedX, seedY]
  while (waiting.length > 0) {
    const y = waiting.pop()!
    const x = waiting.pop()!
    if (!isOpen(x, y)) continue
    let [from, to] = [x, x + 1]
    while (isOpen(from - 1, y)) from--
    while (isOpen(to, y)) to++
    for (let column = from; column < to; column++) {
      // It is open, so its tile is the one at hand.
      if (isOpen(column, y)) tile![(y % TILE) * TILE + (column % TILE)] = 0
    }
    spans.add(y, from, to)
    for (const row of [y - 1, y + 1]) {
      let wasOpen = false
      for (let column = from; column < to; column++) {
        const open = isOpen(column, row)
        if (open && !wasOpen) waiting.push(column, row)
        wasOpen = open
      }
    }
  }
  return spans
}
