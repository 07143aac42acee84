/** A picture as panels take it: its size, and for each pixel alpha, red, green and blue. */
export type Pixmap = readonly [width: number, height: number, pixels: Buffer]

/** Takes a PNG with four channels of eight bits. */
export async function toPixmap(png: Uint8Array): Promise<Pixmap> {
  const { decode } = await import("fast-png")
  const { width, height, data } = decode(png)
  const pixels = Buffer.alloc(data.length)
  for (let place = 0; place < data.length; place += 4) {
    pixels[place] = data[place + 3]!
    pixels.set(data.subarray(place, place + 3), place + 1)
  }
  return [width, height, pixels]
}
