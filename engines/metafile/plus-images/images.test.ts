/*
 * Builds small EMF+ pictures record by record, renders them and checks colours at chosen pixels or
 * the SVG that was drawn. The image records share object id 0, so within one picture a later one
 * takes the place of an earlier one, and drawImage refers to whichever came last. Cases cover
 * plain bitmaps, nested metafiles, effects and a JPEG.
 */
import { expect, it } from "vitest"
import { encodePng } from "../codecs/encodePng.ts"
import { inks } from "../codecs/fixtures/jpegFiles.ts"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { drawnBy } from "../fixtures/drawnBy.ts"
import { f32, i32, join, type Piece } from "../fixtures/pack.ts"
import { plusComment, plusRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { wmfRecord, writeWmf } from "../fixtures/writeWmf.ts"
import { PLUS } from "../plus/plusRecordTypes.ts"
import { META } from "../wmf/wmfRecordTypes.ts"

const VERSION = 0xdbc01002 | 0
const IMAGE = 0x0500
const ARGB = 0x0026200a

/** A red and a blue pixel. */
const pixels = plusRecord(
  PLUS.object,
  IMAGE,
  i32(VERSION, 1, 2, 1, 8, ARGB, 0, 0xffff0000 | 0, 0xff0000ff | 0)
)
const printJpeg = plusRecord(
  PLUS.object,
  IMAGE,
  i32(VERSION, 1, 0, 0, 0, 0, 1),
  new Uint8Array(Buffer.from(inks, "base64"))
)
/**
 * Mode 5 selects the nearest kernel, so colours stay unmixed and can be compared exactly.
 */
const nearest = plusRecord(PLUS.setInterpolationMode, 5)
const halfPixels = plusRecord(PLUS.setPixelOffsetMode, 4)

/**
 * The attributes id -1 matches no object, so no edge is set; unit 2 means that the source is in
 * pixels. The destination covers columns 10 to 49 and rows 10 to 29.
 */
function drawImage(width: number, height: number): Piece {
  return plusRecord(PLUS.drawImage, 0, i32(-1, 2), f32(0, 0, width, height), f32(10, 10, 40, 20))
}

/** Red, green and blue of a picture at some places along a row. */
async function colorsAt(file: Uint8Array, y: number, xs: readonly number[]) {
  const picture = await renderMetafile(file, {})
  return xs.map((x) =>
    Array.from(picture!.data.subarray((y * picture!.width + x) * 4).subarray(0, 3)).join(" ")
  )
}

it("draws the pixels of an image where they belong", async () => {
  const file = writeEmf([plusComment(pixels, nearest, halfPixels, drawImage(2, 1))])
  // Two pixels over 40 columns make 20 each, so the change from red to blue falls between 29 and
  // 30.
  expect(await colorsAt(file, 15, [10, 29, 30, 49])).toEqual([
    "255 0 0",
    "255 0 0",
    "0 0 255",
    "0 0 255"
  ])
})

it("shows the picture files of a picture inside the picture", async () => {
  const file = Uint8Array.from(await encodePng(Uint8Array.of(0, 128, 0, 255), 1, 1))
  const png = plusRecord(PLUS.object, IMAGE, i32(VERSION, 1, 0, 0, 0, 0, 1), file)
  const green = plusRecord(PLUS.drawImage, 0, i32(-1, 2), f32(0, 0, 1, 1, 0, 0, 100, 50))
  const inner = writeEmf([plusComment(png, green)])
  const metafile = plusRecord(PLUS.object, IMAGE, i32(VERSION, 2, 3, inner.length), inner)
  const outer = writeEmf([plusComment(pixels, metafile, drawImage(100, 50))])
  // Column 5 lies left of the destination and stays blank; column 30 shows the green of the inner
  // picture.
  expect(await colorsAt(outer, 20, [5, 30])).toEqual(["0 0 0", "0 128 0"])
  expect((await drawnBy(outer)).join("")).toContain("<image")
})

it("plays the last record of a WMF whose size leaves out its own header", async () => {
  const shapes = [10, 60].map((left) => wmfRecord(META.rectangle, 40, left + 30, 10, left))
  const inner = writeWmf(shapes, { placeable: [0, 0, 100, 50, 96] })
  // The placeable header takes 22 bytes, so the declared size ends that far before the real end of
  // the data.
  const size = inner.length - 22
  const metafile = plusRecord(PLUS.object, IMAGE, i32(VERSION, 2, 2, size), inner)
  const drawn = await drawnBy(writeEmf([plusComment(metafile, drawImage(100, 50))]))
  expect(drawn.join("").match(/<path/g)).toHaveLength(2)
})

it("applies an effect to the next image only", async () => {
  // Everything that was red is green.
  const matrix = f32(0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1)
  // The 100 after the identifier is the byte length of the matrix: 25 floats of 4 bytes.
  const guid = i32(0x718f2615, 0x40e37933, 0x685f11a5, 0x74dd14fe)
  const effect = plusRecord(PLUS.serializableObject, 0, join([guid, i32(100), matrix]))
  const hints = [nearest, halfPixels]
  const once = writeEmf([plusComment(pixels, ...hints, effect, drawImage(2, 1))])
  expect(await colorsAt(once, 15, [10, 49])).toEqual(["0 255 0", "0 0 255"])
  // The second image covers the first in the same place, so red returns only if the effect was
  // used up by the first.
  const twice = [pixels, ...hints, effect, drawImage(2, 1), drawImage(2, 1)]
  expect(await colorsAt(writeEmf([plusComment(...twice)]), 15, [10, 49])).toEqual([
    "255 0 0",
    "0 0 255"
  ])
})

it("shows pictures that no SVG can hold as files", async () => {
  const file = writeEmf([plusComment(printJpeg, nearest, halfPixels, drawImage(16, 8))])
  expect(await colorsAt(file, 15, [11])).toEqual(["0 174 239"])
  const drawn = await drawnBy(file)
  expect(drawn.join("")).toContain("<image")
})
