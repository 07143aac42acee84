/** Between two neighbours. */
const TILE_GAP = 2
/** Rounding may keep a tile this far from an edge that it touches. */
const EDGE_TOLERANCE = 0.5
/** As thin as a tile may become and still be found. */
const MIN_BODY_SIZE = 1

export interface Span {
  readonly start: number
  readonly size: number
}

/** What is drawn of a tile on one axis: tiles keep a gap between them, and none at the edges of the chart. */
export function getBodySpan(start: number, size: number, chartSize: number): Span {
  const before = start <= EDGE_TOLERANCE ? 0 : TILE_GAP / 2
  const after = start + size >= chartSize - EDGE_TOLERANCE ? 0 : TILE_GAP / 2
  const left = size - before - after
  if (left >= MIN_BODY_SIZE) return { start: start + before, size: left }
  const centered = start + size / 2 - MIN_BODY_SIZE / 2
  const last = Math.max(0, chartSize - MIN_BODY_SIZE)
  return { start: Math.max(0, Math.min(centered, last)), size: MIN_BODY_SIZE }
}
