/** Writes a 0xRRGGBB colour as one opaque pixel. */
export function writeRgb(data: Uint8Array | Uint8ClampedArray, at: number, rgb: number): void {
  data[at] = (rgb >> 16) & 255
  data[at + 1] = (rgb >> 8) & 255
  data[at + 2] = rgb & 255
  data[at + 3] = 255
}

/** Writes a 32-bit ARGB colour as one pixel. */
export function writeArgb(data: Uint8Array | Uint8ClampedArray, at: number, argb: number): void {
  writeRgb(data, at, argb)
  data[at + 3] = argb >>> 24
}
