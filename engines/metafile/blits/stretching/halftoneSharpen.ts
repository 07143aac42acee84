/** Makes each pixel differ more from its neighbours. Three channels a pixel; edges repeat. */
export function halftoneSharpen(px: Uint8ClampedArray, w: number, h: number): void {
  // Neighbours are read from this copy, since those above and to the left have already been
  // changed in `px`.
  const before = px.slice()
  for (let y = 0; y < h; y++) {
    const above = Math.max(0, y - 1) * w
    const below = Math.min(h - 1, y + 1) * w
    for (let x = 0; x < w; x++) {
      const left = Math.max(0, x - 1)
      const right = Math.min(w - 1, x + 1)
      for (let channel = 0; channel < 3; channel++) {
        const value = before[(y * w + x) * 3 + channel]!
        const around =
          before[(above + x) * 3 + channel]! +
          before[(below + x) * 3 + channel]! +
          before[(y * w + left) * 3 + channel]! +
          before[(y * w + right) * 3 + channel]!
        // An even area adds 0; a 100 among four 60s adds (400 - 240) / 8 = 20. The clamped array
        // keeps the sum within 0 to 255.
        px[(y * w + x) * 3 + channel] = value + Math.floor((4 * value - around) / 8)
      }
    }
  }
}
