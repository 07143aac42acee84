/*
 * Runs the font file readers and writers on altered files: a small subset of DejaVu Sans with
 * damage, two Lato files joined into one collection, and a Lato file with another time of change.
 * The collection is built in memory by writeCollection and then spoiled step by step, so the order
 * of those steps matters.
 */
import { expect, it } from "vitest"
import { damaged, randomNumbers } from "../fixtures/damage.ts"
import { googleFont, parseFont, readFontFile } from "../fixtures/readFonts.ts"
import { subsetFont } from "../subsets/subsetFont.ts"
import { checkSum, pinModifiedTime } from "./checkSum.ts"
import { extractTtcFonts } from "./collections.ts"
import { tryLoadOpentype } from "./fontParser.ts"
import { readFontTables, viewOf } from "./fontTables.ts"

const TEXT = "Ag8é% سلام"

it("reads a damaged font or none", async () => {
  const whole = await parseFont(readFontFile("dejavu-fonts-ttf/ttf/DejaVuSans.ttf"))
  const small = (await subsetFont(whole, TEXT, "DejaVu Sans", null, () => {}))!
  const starts = Array.from(readFontTables(viewOf(small)).values(), ({ offset }) => offset)
  const parser = (await tryLoadOpentype())!
  const random = randomNumbers(5)
  const outlines: string[] = []
  for (let round = 0; round < 2000; round++) {
    for (const font of parser.parse(damaged(small, starts, random))) {
      outlines.push(`${font.advanceWidth(TEXT, 20)} ${font.outline(TEXT, 0, 0, 20)}`)
    }
  }
  // Without this the next check would also pass on an empty list, if the parser refused every
  // damaged file.
  expect(outlines.length).toBeGreaterThan(200)
  // Only path commands and plain numbers match, so a NaN, Infinity or undefined in a width or an
  // outline fails.
  expect(outlines.filter((outline) => !/^[MLQCZ\d .-]*$/.test(outline))).toEqual([])
})

/** The files one after the other, behind a list of their places. */
function writeCollection(...files: readonly Uint8Array[]): Uint8Array {
  const start = 12 + files.length * 4
  const bytes = new Uint8Array(files.reduce((sum, file) => sum + file.length, start))
  const view = viewOf(bytes)
  bytes.set([0x74, 0x74, 0x63, 0x66, 0, 1, 0, 0, 0, 0, 0, files.length])
  let at = start
  for (const [i, file] of files.entries()) {
    view.setUint32(12 + i * 4, at)
    bytes.set(file, at)
    // Tables have their places from the start of the whole.
    for (const { record, offset } of readFontTables(viewOf(file)).values()) {
      // The record was found in the file alone, so both its own place and the offset it holds move
      // by `at`.
      view.setUint32(at + record + 8, at + offset)
    }
    at += file.length
  }
  return bytes
}

it("takes a collection apart, but for its damaged members", async () => {
  const files = [googleFont("Lato_400Regular"), googleFont("Lato_700Bold")]
  const collection = writeCollection(...files)
  const parser = (await tryLoadOpentype())!
  expect(parser.parse(collection).map(({ weight }) => weight)).toEqual([400, 700])
  const [regular, bold] = extractTtcFonts(collection)
  const whole = await parseFont(files[1]!)
  expect((await parseFont(bold!)).outline("Ag", 0, 0, 50)).toBe(whole.outline("Ag", 0, 0, 50))
  expect(parser.parse(collection)[1]!.file().length).toBe(bold!.length)

  // Header, two member offsets and the first member's header: its first table record is at 32,
  // with the table's offset at 40.
  const firstTable = 12 + 8 + 12
  // The table now begins where the data ends, so it is left out and the member has fewer tables
  // than its header counts.
  viewOf(collection).setUint32(firstTable + 8, collection.length)
  expect(extractTtcFonts(collection)).toEqual([bold])
  expect(regular).toBeDefined()
  collection[11] = 0
  expect(extractTtcFonts(collection)).toEqual([])
  // The list of so many offsets can't fit in the data, so no member is read.
  viewOf(collection).setUint32(8, 0xffffffff)
  expect(extractTtcFonts(collection)).toEqual([])
})

it("writes the same bytes whenever a font was last changed", () => {
  const [one, other] = [googleFont("Lato_400Regular"), googleFont("Lato_400Regular")]
  const { offset, length, record } = readFontTables(viewOf(other)).get("head")!
  // The low half of the eight-byte time of change, which begins at 28.
  viewOf(other).setUint32(offset + 32, 12_345)
  // The second pass over `other` must change nothing.
  for (const font of [one, other, other]) pinModifiedTime(font)
  expect(other).toEqual(one)
  // What the format asks of a sound file.
  expect(checkSum(viewOf(one), 0, one.length)).toBe(0xb1b0afba)
  // The table's own sum was taken while this field was zero.
  viewOf(one).setUint32(offset + 8, 0)
  expect(viewOf(one).getUint32(record + 4)).toBe(checkSum(viewOf(one), offset, length))
})
