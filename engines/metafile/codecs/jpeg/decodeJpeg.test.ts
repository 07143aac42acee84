/*
 * Decodes small embedded JPEG files and checks the pixels in several ways: against each other,
 * against jpeg-js, against fixed print colours, and after part of a file is cut off.
 */
import jpeg from "jpeg-js"
import { expect, it } from "vitest"
import { decodeImageBytesBuiltIn } from "../decodeImageBytes.ts"
import { inks, samePictures } from "../fixtures/jpegFiles.ts"

/**
 * Compares only light with dark, so two decoders may differ in exact colours and still agree.
 */
const isLight = (data: ArrayLike<number>) => Array.from(data, (value) => value > 110)
const fromBase64 = (text: string) => new Uint8Array(Buffer.from(text, "base64"))

it("reads the same pixels from every coding", async () => {
  const expected = await decodeImageBytesBuiltIn(fromBase64(samePictures.baseline))
  for (const file of Object.values(samePictures)) {
    expect(await decodeImageBytesBuiltIn(fromBase64(file))).toEqual(expected)
  }
})

it("sees what others see", async () => {
  const file = fromBase64(samePictures.progressive)
  const other = jpeg.decode(file, { useTArray: true })
  const own = await decodeImageBytesBuiltIn(file)
  expect([own?.width, own?.height]).toEqual([other.width, other.height])
  const errors = Array.from(other.data, (value, i) => Math.abs(value - own!.data[i]!))
  // The other one repeats the samples of colours; here they are blended.
  expect(errors.reduce((sum, error) => sum + error, 0) / errors.length).toBeLessThan(4)
})

it("shows inks as they look in print", async () => {
  const picture = await decodeImageBytesBuiltIn(fromBase64(inks))
  // The first pixel is full cyan, whose red of -45 in `OVERPRINTS` is raised to 0. The other fits
  // full yellow under half black: 255 × (0.5 + 0.5 × 35 / 255) = 145.
  const colors = [0, 15].map((x) => Array.from(picture!.data.subarray(x * 4, x * 4 + 4)))
  expect(colors).toEqual([
    [0, 174, 239, 255],
    [145, 136, 0, 255]
  ])
})

it("reads inks that are stored as brightness and colour", async () => {
  const file = fromBase64(inks)
  // With the Adobe segment straight after the two opening bytes, its data starts at byte 6, so
  // `data[11]` is byte 17.
  const transform = 17
  file[transform] = 2
  const own = await decodeImageBytesBuiltIn(file)
  const other = jpeg.decode(file, { useTArray: true })
  expect(isLight(own!.data)).toEqual(isLight(other.data))
})

it("keeps what came before the damage", async () => {
  const file = fromBase64(samePictures.arithmetic)
  const whole = await decodeImageBytesBuiltIn(file)
  const cut = await decodeImageBytesBuiltIn(file.subarray(0, file.length - 40))
  const firstRows = 20 * 4 * 4
  expect(cut?.data.subarray(0, firstRows)).toEqual(whole?.data.subarray(0, firstRows))
  // So little of the file holds no scan to decode, which gives null instead of an empty picture.
  expect(await decodeImageBytesBuiltIn(file.subarray(0, 60))).toBeNull()
})
