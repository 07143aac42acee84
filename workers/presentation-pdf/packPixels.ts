/** Of an opaque picture. */
export interface Pixels {
  readonly width: number
  readonly height: number
  readonly rgba: Uint8Array
}

/** Rows of red, green and blue behind the number of their PNG filter, deflated: a PDF takes them as they are. */
export interface PackedPicture {
  readonly width: number
  readonly height: number
  readonly data: Uint8Array
}

const SUB = 1
const UP = 2

/** Rows that are written at once: few enough for the processor's cache, and enough to be worth a turn. */
const BAND_BYTES = 1_000_000

export async function packPixels({ width, height, rgba }: Pixels): Promise<PackedPicture> {
  const pixels = new Uint32Array(rgba.buffer, rgba.byteOffset, width * height)
  const deflate = new CompressionStream("deflate")
  const data = new Response(deflate.readable).arrayBuffer()
  const writer = deflate.writable.getWriter()
  const bandHeight = Math.ceil(BAND_BYTES / (3 * width))
  for (let y = 0; y < height; y += bandHeight) {
    // Made while the band before is being packed.
    const rows = filterRows(pixels, width, y, Math.min(height, y + bandHeight))
    await writer.ready
    // What fails here fails the data, too.
    writer.write(rows).catch(() => undefined)
  }
  writer.close().catch(() => undefined)
  return { width, height, data: new Uint8Array(await data) }
}

/** Each row as what differs from the one above or from the pixels to the left, whichever is less. */
function filterRows(
  pixels: Uint32Array,
  width: number,
  first: number,
  end: number
): Uint8Array<ArrayBuffer> {
  const rows = new Uint8Array((1 + 3 * width) * (end - first))
  let to = 0
  for (let y = first; y < end; y++) {
    const start = width * y
    if (y > 0 && equalsAbove(pixels, start, width)) {
      rows[to] = UP
      to += 1 + 3 * width
      continue
    }
    const isLikeAbove = y > 0 && differsLessFromAbove(pixels, start, width)
    const back = isLikeAbove ? width : 1
    let at = start
    rows[to++] = isLikeAbove ? UP : SUB
    if (!isLikeAbove) to = writeDifference(rows, to, pixels[at++]!, 0)
    for (const end = start + width; at < end; at++) {
      const pixel = pixels[at]!
      const other = pixels[at - back]!
      if (pixel === other) to += 3
      else to = writeDifference(rows, to, pixel, other)
    }
  }
  return rows
}

/** Red stands in the lowest byte, as all our machines have it. */
function writeDifference(rows: Uint8Array, to: number, pixel: number, other: number): number {
  rows[to] = (pixel & 0xff) - (other & 0xff)
  rows[to + 1] = ((pixel >> 8) & 0xff) - ((other >> 8) & 0xff)
  rows[to + 2] = ((pixel >> 16) & 0xff) - ((other >> 16) & 0xff)
  return to + 3
}

function equalsAbove(pixels: Uint32Array, start: number, width: number): boolean {
  for (let at = start, end = start + width; at < end; at++) {
    if (pixels[at] !== pixels[at - width]) return false
  }
  return true
}

/** A fourth of the pixels, and of them green alone, tells it well enough. */
function differsLessFromAbove(pixels: Uint32Array, start: number, width: number): boolean {
  let above = 0
  let left = 0
  for (let at = start + 1, end = start + width; at < end; at += 4) {
    const green = (pixels[at]! >> 8) & 0xff
    above += Math.abs(green - ((pixels[at - width]! >> 8) & 0xff))
    left += Math.abs(green - ((pixels[at - 1]! >> 8) & 0xff))
  }
  return above <= left
}
