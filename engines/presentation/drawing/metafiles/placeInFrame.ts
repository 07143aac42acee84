/** An EMF header is at least this long. */
const HEADER_SIZE = 88
/** Rounded to whole device pixels, a frame may end a little before the drawing. */
const TOLERANCE = 2

/**
 * A converted EMF shows the bounds of its drawing, while the box on a slide is made for the picture's frame,
 * which may be wider. The result shows the frame.
 */
export function placeInFrame(svg: string, metafile: Uint8Array): string {
  const view = new DataView(metafile.buffer, metafile.byteOffset, metafile.byteLength)
  if (view.byteLength < HEADER_SIZE || view.getUint32(0, true) !== 1) return svg
  const field = (offset: number) => view.getInt32(offset, true)
  const [left, top, right, bottom] = [field(8), field(12), field(16) + 1, field(20) + 1]
  // From hundredths of a millimetre to pixels of the device that the picture was made for.
  const across = field(72) / field(80) / 100
  const down = field(76) / field(84) / 100
  const frame = {
    left: field(24) * across,
    top: field(28) * down,
    right: field(32) * across,
    bottom: field(36) * down
  }
  const isAround =
    frame.left <= left + TOLERANCE &&
    frame.top <= top + TOLERANCE &&
    frame.right >= right - TOLERANCE &&
    frame.bottom >= bottom - TOLERANCE
  const size = /viewBox="0 0 ([\d.]+) ([\d.]+)"/.exec(svg)
  if (!isAround || !size || right <= left || bottom <= top) return svg
  const scaleX = Number(size[1]) / (right - left)
  const scaleY = Number(size[2]) / (bottom - top)
  const shown = [
    (frame.left - left) * scaleX,
    (frame.top - top) * scaleY,
    (frame.right - frame.left) * scaleX,
    (frame.bottom - frame.top) * scaleY
  ]
  if (!shown.every(Number.isFinite)) return svg
  const rounded = shown.map((value) => Math.round(value * 100) / 100)
  return svg.replace(size[0], `viewBox="${rounded.join(" ")}"`)
}
