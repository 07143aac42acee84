/**
 * Writes a brush's colours for the w × h device pixels from (x0, y0) into `out`: row by row, four bytes a
 * pixel, straight alpha.
 */
export type BrushSampler = (
  x0: number,
  y0: number,
  w: number,
  h: number,
  out: Uint8Array | Uint8ClampedArray
) => void
