/*
 * Checks the choice of fonts and the drawing of text with small fonts built in memory, so no
 * result depends on what is installed. Some tests ask a GdiFontCollection for families, widths,
 * smoothing and bitmaps, and others call the size, rotation and slant helpers directly. The last
 * two write a metafile, render it and compare pixels, which covers the path from record to
 * picture. They share `request`, which tests spread and override, and `glyphs`, whose square
 * blocks make pixels easy to count.
 */
import { describe, expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { i32, type Piece } from "../fixtures/pack.ts"
import { emfRecord, extTextOutW, writeEmf } from "../fixtures/writeEmf.ts"
import { writeFont } from "../fixtures/writeFont.ts"
import { writeRasterFont } from "../fixtures/writeRasterFont.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { GdiFontCollection } from "./GdiFontCollection.ts"
import { slantRows } from "./glyphBitmaps.ts"
import type { Smoothing } from "./RealizedFont.ts"
import { resolvePpem } from "./resolvePpem.ts"
import { rotationMatrix } from "./rotationMatrix.ts"
import type { GlyphBitmap } from "./scan/scanGlyph.ts"

/**
 * A negative height is the em itself, so this asks for 10 pixels per em. Quality 3 asks for
 * letters without smoothing.
 */
const request = {
  face: "Unknown",
  height: -10,
  width: 0,
  weight: 400,
  italic: false,
  charSet: 1,
  pitchAndFamily: 0,
  quality: 3
}
/** Half an em wide and high, on the baseline. */
const block = [[0, 0] as const, [0, 500] as const, [500, 500] as const, [500, 0] as const]
/**
 * In the fonts written from these, A is glyph 1 and B is glyph 2.
 */
const glyphs = [
  { character: "A", contours: [block] },
  { character: "B", contours: [block] }
]

const common = new GdiFontCollection(
  ["Arial", "Times New Roman", "Courier New"].map((family) => writeFont({ family, glyphs }))
)

// The name goes before the family bits: Helvetica becomes Arial although 0x31 asks for a fixed
// pitch. For an unknown name, 0x10 leads to Times New Roman, 0x20 to Arial, and 0x30 or the
// fixed-pitch bit 0x01 to Courier New.
it.each([
  { face: " times NEW roman ", pitchAndFamily: 0, family: "Times New Roman" },
  { face: "Helvetica", pitchAndFamily: 0x31, family: "Arial" },
  { face: "Mapped", pitchAndFamily: 0, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x12, family: "Times New Roman" },
  { face: "Unknown", pitchAndFamily: 0x31, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x01, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x22, family: "Arial" }
])("shows $face ($pitchAndFamily) in $family", ({ face, pitchAndFamily, family }) => {
  // The mapping has its key in small letters and its family in quotes, and must still match
  // "Mapped".
  const faces = common.familyFaces(face, pitchAndFamily, { mapped: "'Courier New'" })
  expect(faces?.map((found) => found.family)).toEqual([family])
})

it("has no font without the families that others fall back to", () => {
  expect(new GdiFontCollection([writeFont({ family: "Odd" })]).realize(request)).toBeNull()
})

it("takes the bold face, or prints the plain one twice", () => {
  const plain = writeFont({ family: "Arial", glyphs })
  const bold = writeFont({ family: "Arial", fullName: "Arial Bold", weight: 700, glyphs })
  const widths = [[plain, bold], [plain]].map((files) => {
    const font = new GdiFontCollection(files).realize({ ...request, weight: 700 })
    return [font?.advance(1), font?.bitmap(1, null)?.width]
  })
  // Half an em at 10 pixels per em is 5 wide. Printing the plain face twice adds one column and
  // one pixel of advance, so 6 and 5 become 7 and 6.
  expect(widths).toEqual([
    [6, 5],
    [7, 6]
  ])
})

// The face below has a line of 1.2 em. A positive height is that line: 16 / 1.2 = 13.3 gives 13,
// and 15 / 1.2 = 12.5 gives 12. A height of 0 comes out like 16, and a negative one is the em, so
// 11.5 gives 12.
it.each([
  { height: 16, ppem: 13 },
  { height: 15, ppem: 12 },
  { height: 0, ppem: 13 },
  { height: -11.5, ppem: 12 }
])("a height of $height is $ppem pixels per em", ({ height, ppem }) => {
  const face = {
    winAscent: 900,
    winDescent: 300,
    unitsPerEm: 1000,
    hheaAscender: 0,
    hheaDescender: 0,
    vdmx: null
  }
  expect(resolvePpem(face, height)).toBe(ppem)
})

it("asks the font whether small letters are smoothed", () => {
  const gasp = [{ maxPpem: 8, behavior: 1 }]
  // At 8 pixels the range applies and quality 4 stays black and white; at 9, past the range, the
  // same quality turns gray. Qualities 5 and 0 give cleartype even inside the range.
  const modes = [3, 4, 5, 0].map((quality) => common.modeFor({ gasp }, quality, 8))
  expect([...modes, common.modeFor({ gasp }, 4, 9)]).toEqual([
    "mono",
    "mono",
    "cleartype",
    "cleartype",
    "gray"
  ])
})

it("names the first character of a glyph", () => {
  const font = common.realize(request)
  // Glyph 99 is not in the font and gives the replacement character.
  expect([1, 2, 99].map((glyph) => font?.charForGlyph(glyph))).toEqual(["A", "B", "\uFFFD"])
})

it("spaces turned text by the face's own widths", () => {
  const font = new GdiFontCollection([
    writeFont({ family: "Arial", unitsPerEm: 1280, advance: 1343, glyphs })
  ]).realize(request)
  // 1343 * 10 / 1280 is 10.49 pixels, just below a half, so the two modes can end on different
  // whole pixels.
  expect([font?.rotatedAdvance(1, false), font?.rotatedAdvance(1, true)]).toEqual([11, 10])
})

it("fits turned letters at the size of their longer side", () => {
  const [cos, sin] = [Math.cos(Math.PI / 6), Math.sin(Math.PI / 6)]
  const q = Math.round((192 / 333) * 65_536) / 65_536
  // At 30 degrees, 12 pixels have sides of 10.39 and 6. The longer one gives the size 10, and `q`
  // is the shorter divided by the longer, about 0.577.
  expect(rotationMatrix([cos, sin, -sin, cos], 12, true)).toEqual({
    ppem: 10,
    matrix: [1, q, -q, 1]
  })
  // A stretch without a turn has no rotation matrix.
  expect(rotationMatrix([1, 0, 0, 2], 12, true)).toBeNull()
})

/**
 * A missing bitmap gives no rows, so a failed test shows a plain difference of lists.
 */
function rowsOf(bitmap: GlyphBitmap | null | undefined): readonly string[] {
  const { width = 0, height = 0, data = [] } = bitmap ?? {}
  return Array.from({ length: height }, (_, row) =>
    Array.from({ length: width }, (__, x) => (data[row * width + x] ? "#" : ".")).join("")
  )
}

describe("faces of fixed size", () => {
  const screen = writeRasterFont({
    family: "MS Sans Serif",
    glyphs: [
      ["#.", "##", "#."],
      ["###", "#.#", "###"]
    ],
    internalLeading: 1
  })

  // A height of 7 holds the 3 rows twice, so each pixel becomes 2 by 2 and one row of the height
  // stays unused. Bold adds a column to the right, and the slant moves the rows by 1, 1 and 0.
  it.each([
    { height: 3, weight: 400, italic: false, rows: ["#.", "##", "#."] },
    {
      height: 7,
      weight: 400,
      italic: false,
      rows: ["##..", "##..", "####", "####", "##..", "##.."]
    },
    { height: 3, weight: 700, italic: false, rows: ["##.", "###", "##."] },
    { height: 3, weight: 400, italic: true, rows: [".#.", ".##", "#.."] }
  ])("grow by whole numbers: $height, $weight, $italic", ({ rows, ...asked }) => {
    const fonts = new GdiFontCollection([screen])
    const font = fonts.realize({ ...request, face: "Helv", ...asked })
    expect(rowsOf(font?.bitmap(65, null))).toEqual(rows)
  })

  it("leave turned text to outlines, and lend dialogs their size", () => {
    const fonts = new GdiFontCollection([screen, writeFont({ family: "Arial", glyphs })])
    // The name matches the raster face, yet turned text takes the outlines, at the full 10 pixels
    // per em.
    const turned = fonts.realize({ ...request, face: "MS Sans Serif", isTurned: true })
    expect([turned?.ppem, turned?.isMono]).toEqual([10, true])
    // Three rows less a leading of 1 make an em of 2, so -2 finds a size and -4 gives 0.
    expect(fonts.shellDlgPpem({ ...request, height: -2 }, 2)).toBe(2)
    expect(fonts.shellDlgPpem({ ...request, height: -4 }, 4)).toBe(0)
  })

  it("lean by half a pixel a row", () => {
    const column = { width: 1, height: 5, left: 0, top: 5, data: new Uint8Array(5).fill(1) }
    const { bitmap, shifts } = slantRows(column, 0)
    // Five rows lean by 2 in all, which widens the single column to 3; the top row moves furthest
    // and the bottom row stays.
    expect([bitmap.width, shifts]).toEqual([3, [2, 2, 1, 1, 0]])
  })
})

/**
 * Object 1 with four pixels per em, which makes each block 2 by 2 pixels.
 */
const fontOfFourPixels = emfRecord(
  EMR.extCreateFontIndirectW,
  i32(1, -4, 0, 0, 0, 400, 0, 0),
  new Uint8Array(64)
)

/** What a picture of 8 by 7 pixels shows in black text without a background. */
async function pixelsOf(smoothing: Smoothing, ...texts: readonly Piece[]) {
  // Records play in order, so the font must exist before it is selected. Alignment 24 puts the
  // given y on the baseline, and background mode 1 leaves the pixels around the letters
  // transparent.
  const records = [
    fontOfFourPixels,
    emfRecord(EMR.selectObject, i32(1)),
    emfRecord(EMR.setTextAlign, i32(24)),
    emfRecord(EMR.setBkMode, i32(1)),
    ...texts
  ]
  // Bounds include their last pixel: 0 to 7 is 8 wide, and 0 to 6 is 7 high.
  const emf = writeEmf(records, { bounds: [0, 0, 7, 6], frame: [0, 0, 212, 185] })
  const fonts = new GdiFontCollection([writeFont({ family: "Arial", glyphs })], smoothing)
  return (await renderMetafile(emf, { fonts, gdiAntialias: false }))!.data
}

it("draws text where no platform has fonts, letter by letter on whole pixels", async () => {
  // The first text follows the font's advance of 2 pixels, so its blocks touch. The second has
  // distances of 4, which leave a gap of 2.
  const data = await pixelsOf("mono", extTextOutW(1, 3, "AB"), extTextOutW(0, 6, "AB", [4, 4]))
  // The fourth byte of a pixel is its alpha, which is 0 where nothing was drawn.
  const rows = Array.from({ length: 7 }, (_, y) =>
    Array.from({ length: 8 }, (_, x) => (data[(y * 8 + x) * 4 + 3] ? "#" : ".")).join("")
  )
  expect(rows).toEqual([
    "........",
    ".####...",
    ".####...",
    "........",
    "##..##..",
    "##..##..",
    "........"
  ])
})

it("spreads the edges of smoothed letters over the parts of a pixel", async () => {
  const data = await pixelsOf("cleartype", extTextOutW(2, 3, "A"))
  // Row 2 starts at pixel 2 * 8 = 16 and is the row just above the baseline.
  const row = Array.from({ length: 5 }, (_, x) => [...data.subarray((16 + x) * 4, (17 + x) * 4)])
  // The block covers pixels 2 and 3, and its edges reach into 1 and 4. Read as one run of color
  // values, the row fades in through 219, 143 and 58 to 0 and out again in reverse.
  expect(row).toEqual([
    [0, 0, 0, 0],
    [255, 255, 219, 255],
    [143, 58, 0, 255],
    [0, 0, 58, 255],
    [143, 219, 255, 255]
  ])
})
