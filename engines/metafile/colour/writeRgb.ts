/** Writes a 0xRRGGBB colour as one opaque pixel. */
export function writeRgb(data: Uint8Array | Uint8ClampedArray, at: number, rgb: number): void {
  data[at] = (rgb >> 16) & 255
  data[at + 1] = (rgb >> 8) & 255
  data[at + 2] = rgb & 255
  data[at + 3] = 255
}
