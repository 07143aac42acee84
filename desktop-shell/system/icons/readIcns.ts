const HEADER_BYTES = 8
const PNG_START = "\u0089PNG"
/** In a PNG, from its start. */
const WIDTH_OFFSET = 16

/**
 * The picture in an icon file of macOS that is at least so wide, or else the widest, as a PNG. Null where it
 * has none of these: very old icons hold other kinds.
 */
export function readIcns(file: Buffer, widthPx: number): Buffer | null {
  const pictures: { readonly picture: Buffer; readonly width: number }[] = []
  // After the file's own header come the pictures, each with one of the same form.
  for (let start = HEADER_BYTES; start + HEADER_BYTES <= file.length;) {
    const length = file.readUInt32BE(start + 4)
    if (length < HEADER_BYTES) break
    const picture = file.subarray(start + HEADER_BYTES, start + length)
    if (picture.length > WIDTH_OFFSET + 4 && picture.toString("latin1", 0, 4) === PNG_START) {
      pictures.push({ picture, width: picture.readUInt32BE(WIDTH_OFFSET) })
    }
    start += length
  }
  const byWidth = pictures.toSorted((one, other) => one.width - other.width)
  const found = byWidth.find(({ width }) => width >= widthPx) ?? byWidth.at(-1)
  return found?.picture ?? null
}
