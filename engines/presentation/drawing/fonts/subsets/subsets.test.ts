/*
 * Cuts real fonts down to a few characters, parses the results again and compares them with the
 * originals. The path runs from cachedSubset or cutFontFile through the subsetter, and at the end
 * from collected usages through writeFontFaces to the style element and the recorder's summary.
 * The tests share one parsed Lato, and subsets are cached by that object, so what one test cuts is
 * still known to the next. A test that counts on a fresh cut therefore needs its own family name,
 * characters or font object.
 */
import { beforeAll, expect, it } from "vitest"
import { base64ToUint8Array } from "../../../base/base64.ts"
import { readFontTables, viewOf } from "../files/fontTables.ts"
import { writeFontFile } from "../files/writeFontFile.ts"
import { googleFont, parseFont } from "../fixtures/readFonts.ts"
import { createFontUsageCollector } from "../FontUsage.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { createOpentypeSetupFromBuffers } from "../registry/createOpentypeSetup.ts"
import { faceStyleSuffix } from "../registry/registerFonts.ts"
import { createRendererContext } from "../RendererContext.ts"
import { cachedSubset } from "./cachedSubset.ts"
import { cutFontFile } from "./cutFontFile.ts"
import { FontResolutionRecorder } from "./FontResolutionRecorder.ts"
import { writeFontFaces } from "./writeFontFaces.ts"

/**
 * Has characters with a meaning in CSS and XML, so that the last test can show how a family's name
 * is escaped.
 */
const ODD_NAME = '"</style>'
let lato: ParsedFont

beforeAll(async () => {
  lato = await parseFont(googleFont("Lato_400Regular"))
})

it("keeps the letters that were drawn, as wide as before", async () => {
  const { base64, missing } = await cachedSubset(
    lato,
    { family: "Lato", chars: new Set("AVé한") },
    createRendererContext()
  )
  const bytes = base64ToUint8Array(base64!)
  const small = await parseFont(bytes)
  expect(bytes.length).toBeLessThan(10_000)
  expect(missing).toEqual(["한"])
  expect(small.advanceWidth("AVé", 100)).toBe(lato.advanceWidth("AVé", 100))
  // Nobody asked for "B", so it must have glyph 0, the one for missing letters.
  expect(small.glyphIndex("B")).toBe(0)
})

it.each(["Lato_400Regular", "OpenSans_400Regular"])(
  "draws a box for a letter that %s lacks, whether it has one or not",
  async (name) => {
    const font = await parseFont(googleFont(name))
    const usage = { family: name, chars: new Set("Aé") }
    const { base64 } = await cachedSubset(font, usage, createRendererContext())
    const small = await parseFont(base64ToUint8Array(base64!))
    // The letter is in neither file, so this is the outline of glyph 0, which withMissingLetterBox
    // draws where a font leaves it empty.
    expect(small.outline("한", 0, 0, 100)).not.toBe("")
    // An added box takes 56 bytes before all other outlines, so every later place in "loca" has to
    // move along. If one didn't, these letters would come out wrong.
    expect(small.outline("Aé", 0, 0, 100)).toBe(font.outline("Aé", 0, 0, 100))
  }
)

it("leaves of a variable font the weight that is wanted", async () => {
  const file = withWeightAxis(googleFont("Lato_400Regular"))
  // Asks for weight 400, then 700. From 600 on the subsetter also sets the bold bit in "OS/2",
  // because pinning the axis leaves that as it was.
  const styles = [false, true].map(async (isBold) => {
    const font = (await cutFontFile(file, "A", { isBold }))!
    return [font.weight, faceStyleSuffix(font)]
  })
  expect(await Promise.all(styles)).toEqual([
    [400, ""],
    [700, "Bold"]
  ])
})

/** From 100, which it has by itself, to 900. */
function withWeightAxis(font: Uint8Array): Uint8Array {
  // 16 bytes of header and one axis of 20.
  const axis = new DataView(new ArrayBuffer(36))
  // Offsets and 16-bit values. The limits of the axis are 16.16 fixed-point numbers, so writing
  // 100 at offset 20 fills the whole part and leaves the fraction 0.
  const fields = { 0: 1, 4: 16, 6: 2, 8: 1, 10: 20, 14: 8, 20: 100, 24: 100, 28: 900 }
  for (const [at, value] of Object.entries(fields)) axis.setUint16(Number(at), value)
  // The same tag as WEIGHT_AXIS in the subsetter. With another one the weight would not be pinned.
  axis.setUint32(16, 0x77676874)
  const tables = Array.from(readFontTables(viewOf(font)), ([tag, { offset, length }]) => ({
    tag,
    bytes: font.subarray(offset, offset + length),
    checkSum: 0
  }))
  const added = { tag: "fvar", bytes: new Uint8Array(axis.buffer), checkSum: 0 }
  // Readers look a table up in a sorted list.
  const sorted = [...tables, added].toSorted((a, b) => (a.tag < b.tag ? -1 : 1))
  return writeFontFile(0x00010000, sorted)
}

it("cuts large fonts one after the other, as decks in Korean need them, and then small ones", async () => {
  // More than the 37,748,736 bytes that the subsetter keeps, so storing this file makes it release
  // all the others first. The font's tables stand at the front, and the zeros behind them are just
  // ballast.
  const file = new Uint8Array(40_000_000)
  file.set(googleFont("Lato_400Regular"))
  // Each call makes a new object, which the caches take for another font though the file is the
  // same. It has just the two methods that cutting calls.
  const large = () =>
    ({ glyphIndex: (char) => lato.glyphIndex(char), file: () => file }) as ParsedFont
  for (const font of [lato, large(), large(), lato]) {
    const usage = { family: "Any", chars: new Set("ab") }
    expect((await cachedSubset(font, usage, createRendererContext())).base64).not.toBeNull()
  }
  // The second Lato in the loop was answered from the cache. The new "c" forces another cut, for
  // which Lato has to be stored again after the large fonts pushed it out.
  const more = { family: "Any", chars: new Set("abc") }
  expect((await cachedSubset(lato, more, createRendererContext())).base64).not.toBeNull()
})

it("cuts out letters once, whatever order they came in, and keeps those of earlier slides", async () => {
  const context = createRendererContext()
  const subsetOf = (text: string) =>
    cachedSubset(lato, { family: "Lato", chars: new Set(text) }, context)
  // toBe compares the objects themselves, so an equal subset that was cut a second time would
  // fail.
  expect(await subsetOf("abc")).toBe(await subsetOf("cab"))
  expect(await subsetOf("abc")).toBe(await subsetOf("ab"))
  // "d" is new, so the subset is cut again with "abcd". "acd" then finds all its letters there,
  // which it would not if "a" and "c" had been dropped.
  expect(await subsetOf("bd")).toBe(await subsetOf("acd"))
  // What has no alphabet is cut out for each slide alone.
  expect((await subsetOf("a한")).base64).not.toBe((await subsetOf("abcd")).base64)
  // Nothing to cut out is asked for anew.
  expect(await subsetOf("한")).toEqual({ base64: null, missing: ["한"] })
})

it("writes the fonts of a slide, and tells how well they fit", async () => {
  const setup = await createOpentypeSetupFromBuffers([
    { name: "Lato", data: googleFont("Lato_400Regular") },
    { name: "Lato Bold", data: googleFont("Lato_700Bold") },
    { name: ODD_NAME, data: googleFont("Lato_400Regular") },
    { name: "Oswald", data: googleFont("Oswald_400Regular") }
  ])
  const context = createRendererContext({
    textMeasurer: setup!.measurer,
    textPathFontResolver: setup!.fontResolver
  })
  const drawn = createFontUsageCollector()
  drawn.add(ODD_NAME, "a", false, false)
  drawn.add("Lato", "ab", false, false)
  drawn.add("Lato", "c", true, false)
  // No font has this name, so the default, Lato, serves. It has a bold face, hence nothing is
  // synthetic.
  drawn.add("Unheard Of", "b", true, false)
  drawn.add("Impact", "d", false, false)
  // Oswald serves for Impact and comes without a bold face. Bold and regular text thus share one
  // face, written once with "de", and the bold is synthetic.
  drawn.add("Impact", "e한", true, false)
  const recorder = new FontResolutionRecorder()
  const style = await writeFontFaces(drawn.usages(), context, recorder)
  const faces = style.matchAll(/font-family:"([^"]*)";font-weight:(\w+);[^}]*base64,([^)]*)/g)
  const written = await Promise.all(
    Array.from(faces, async ([, family, weight, base64]) => {
      const font = await parseFont(base64ToUint8Array(base64!))
      // Tries all five letters, so a face that got those of another would show it.
      return `${family} ${weight} ${Array.from("abcde")
        .filter((char) => font.glyphIndex(char))
        .join("")}`
    })
  )
  // In the order in which the faces were first met. A blank ends each CSS escape, hence the two
  // before "normal".
  expect(written).toEqual([
    "\\22 \\3c \\2f style\\3e  normal a",
    "Lato normal ab",
    "Lato bold c",
    "Unheard Of bold b",
    "Impact normal de"
  ])
  const fits = { syntheticBold: false, syntheticItalic: false, missingGlyphs: {} }
  // Entries are kept by requested and resolved family, so Lato's regular and bold text add up to
  // two runs.
  expect(recorder.summarize()).toEqual([
    { ...fits, requested: ODD_NAME, resolved: "Lato", runs: 1 },
    { ...fits, requested: "Lato", resolved: "Lato", runs: 2 },
    { ...fits, requested: "Unheard Of", resolved: "Lato", runs: 1 },
    {
      ...fits,
      requested: "Impact",
      resolved: "Oswald",
      runs: 2,
      syntheticBold: true,
      missingGlyphs: { hangul: 1 }
    }
  ])
})
