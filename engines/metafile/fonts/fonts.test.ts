import { expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { i32, type Piece } from "../fixtures/pack.ts"
import { emfRecord, extTextOutW, writeEmf } from "../fixtures/writeEmf.ts"
import { writeFont } from "../fixtures/writeFont.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { GdiFontCollection } from "./GdiFontCollection.ts"
import type { Smoothing } from "./RealizedFont.ts"
import { resolvePpem } from "./resolvePpem.ts"
import { rotationMatrix } from "./rotationMatrix.ts"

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
const glyphs = [
  { character: "A", contours: [block] },
  { character: "B", contours: [block] }
]

const common = new GdiFontCollection(
  ["Arial", "Times New Roman", "Courier New"].map((family) => writeFont({ family, glyphs }))
)

it.each([
  { face: " times NEW roman ", pitchAndFamily: 0, family: "Times New Roman" },
  { face: "Helvetica", pitchAndFamily: 0x31, family: "Arial" },
  { face: "Mapped", pitchAndFamily: 0, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x12, family: "Times New Roman" },
  { face: "Unknown", pitchAndFamily: 0x31, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x01, family: "Courier New" },
  { face: "Unknown", pitchAndFamily: 0x22, family: "Arial" }
])("shows $face ($pitchAndFamily) in $family", ({ face, pitchAndFamily, family }) => {
  const font = common.realize({ ...request, face, pitchAndFamily }, { mapped: "'Courier New'" })
  expect(font?.ttf.family).toBe(family)
})

it("has no font without the families that others fall back to", () => {
  expect(new GdiFontCollection([writeFont({ family: "Odd" })]).realize(request)).toBeNull()
})

it("takes the bold face, or prints the plain one twice", () => {
  const plain = writeFont({ family: "Arial", glyphs })
  const bold = writeFont({ family: "Arial", fullName: "Arial Bold", weight: 700, glyphs })
  const widths = [[plain, bold], [plain]].map((files) => {
    const font = new GdiFontCollection(files).realize({ ...request, weight: 700 })
    return [font?.ttf.fullName, font?.advance(1), font?.bitmap(1, null)?.width]
  })
  expect(widths).toEqual([
    ["Arial Bold", 6, 5],
    ["Arial", 7, 6]
  ])
})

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
  expect([1, 2, 99].map((glyph) => font?.charForGlyph(glyph))).toEqual(["A", "B", "\uFFFD"])
})

it("spaces turned text by the face's own widths", () => {
  const font = new GdiFontCollection([
    writeFont({ family: "Arial", unitsPerEm: 1280, advance: 1343, glyphs })
  ]).realize(request)
  expect([font?.rotatedAdvance(1, false), font?.rotatedAdvance(1, true)]).toEqual([11, 10])
})

it("fits turned letters at the size of their longer side", () => {
  const [cos, sin] = [Math.cos(Math.PI / 6), Math.sin(Math.PI / 6)]
  const q = Math.round((192 / 333) * 65_536) / 65_536
  expect(rotationMatrix([cos, sin, -sin, cos], 12, true)).toEqual({
    ppem: 10,
    matrix: [1, q, -q, 1]
  })
  expect(rotationMatrix([1, 0, 0, 2], 12, true)).toBeNull()
})

const fontOfFourPixels = emfRecord(
  EMR.extCreateFontIndirectW,
  i32(1, -4, 0, 0, 0, 400, 0, 0),
  new Uint8Array(64)
)

/** What a picture of 8 by 7 pixels shows in black text without a background. */
async function pixelsOf(smoothing: Smoothing, ...texts: readonly Piece[]) {
  const records = [
    fontOfFourPixels,
    emfRecord(EMR.selectObject, i32(1)),
    emfRecord(EMR.setTextAlign, i32(24)),
    emfRecord(EMR.setBkMode, i32(1)),
    ...texts
  ]
  const emf = writeEmf(records, { bounds: [0, 0, 7, 6], frame: [0, 0, 212, 185] })
  const fonts = new GdiFontCollection([writeFont({ family: "Arial", glyphs })], smoothing)
  return (await renderMetafile(emf, { fonts, gdiAntialias: false }))!.data
}

it("draws text where no platform has fonts, letter by letter on whole pixels", async () => {
  const data = await pixelsOf("mono", extTextOutW(1, 3, "AB"), extTextOutW(0, 6, "AB", [4, 4]))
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
  const row = Array.from({ length: 5 }, (_, x) => [...data.subarray((16 + x) * 4, (17 + x) * 4)])
  expect(row).toEqual([
    [0, 0, 0, 0],
    [255, 255, 182, 255],
    [102, 0, 0, 255],
    [0, 0, 102, 255],
    [182, 255, 255, 255]
  ])
})
