/*
 * Packs one or two blit records by hand, has them replayed into a picture of four by two pixels
 * and compares the result with a string of letters. The record builders lay out the fixed fields,
 * the bitmap header and the bits one behind the other, so the offsets they write must match the
 * lengths of what precedes. The cases for alpha skip all this and call the pixel function
 * directly.
 */
import { expect, it } from "vitest"
import { renderMetafile } from "../convert/renderMetafile.ts"
import { bytes, f32, i16, i32, join, type Piece } from "../fixtures/pack.ts"
import { dib24, emfRecord, writeEmf } from "../fixtures/writeEmf.ts"
import { EMR } from "../replay/emfRecordTypes.ts"
import { alphaBlendPixel } from "./alphaBlendPixel.ts"

/**
 * Red sits in the high byte, the same layout in which `drawn` puts its pixels together.
 */
const [R, G, B, W, K] = [0xff0000, 0x00ff00, 0x0000ff, 0xffffff, 0x000000]
const COPY = 0x00cc0020

/** The colours that records set on four by two device pixels, as letters; "." where they set none. */
async function drawn(...records: readonly Piece[]): Promise<string> {
  // Bounds include their last pixel, so 3 and 1 make four columns and two rows.
  const file = writeEmf(records, { bounds: [0, 0, 3, 1], frame: [0, 0, 106, 53] })
  // Without antialiasing, bitmaps set the very pixels of GDI. Smooth scaling would give mixed
  // colours that have no letter.
  const { data } = (await renderMetafile(file, { gdiAntialias: false }))!
  const letters = new Map([
    [R, "R"],
    [G, "G"],
    [B, "B"],
    [W, "W"],
    [K, "K"]
  ])
  const pixels = Array.from({ length: 8 }, (_, i) => {
    const at = i * 4
    const rgb = (data[at]! << 16) | (data[at + 1]! << 8) | data[at + 2]!
    // A colour without a letter shows as hexadecimal without leading zeros: white XOR red is
    // 0x00ffff and reads "ffff", white XOR green reads "ff00ff".
    return data[at + 3] === 0 ? "." : (letters.get(rgb) ?? rgb.toString(16))
  })
  return `${pixels.slice(0, 4).join("")} ${pixels.slice(4).join("")}`
}

interface Blit {
  /**
   * A negative width or height makes the destination run backwards from its first pixel.
   */
  readonly dest: readonly [x: number, y: number, w: number, h: number]
  /**
   * Where it is left out, `stretchBlt` takes the whole bitmap.
   */
  readonly source?: readonly [x: number, y: number, w: number, h: number]
  readonly colors: readonly (readonly number[])[]
  /**
   * For a transparent blit, this field carries the colour to leave out instead of an operation.
   */
  readonly rop?: number
}

const identity = f32(1, 0, 0, 1, 0, 0)

/** The records that begin like a blit; `more` stands behind the fields that all have. */
function blit(type: number, { dest, source, colors, rop = COPY }: Blit, more: Piece): Piece {
  const { bmi, bits } = dib24(colors)
  const [sx, sy] = source ?? [0, 0]
  // The bitmap header follows 8 bytes of type and size, 44 of bounds, destination, operation and
  // source corner, 24 of transform and 24 of fields up to the size of the bits: 100 in all. The
  // two integers of a stretch move it to 108.
  const start = 100 + more.length
  return emfRecord(
    type,
    i32(0, 0, -1, -1, ...dest, rop, sx, sy),
    identity,
    i32(0, 0, start, 40, start + 40, bits.length),
    more,
    bmi,
    bits
  )
}

function stretchBlt(given: Blit): Piece {
  const { source = [0, 0, given.colors[0]!.length, given.colors.length] } = given
  return blit(EMR.stretchBlt, given, i32(source[2], source[3]))
}

/**
 * The mode is state of the replay, so this record must come before the blit that it is meant for.
 */
const stretchMode = (mode: number) => emfRecord(EMR.setStretchBltMode, i32(mode))

// The reductions put four pixels into two, so each result comes from a pair. In mode 1, white and
// black give black while two whites stay white: "KW". In mode 3 the second of each pair wins. In
// the mirrored case, red lands on column 2, green on 1 and blue on 0.
it.each<{ when: string; records: readonly Piece[]; pixels: string }>([
  {
    when: "pixels that a reduction drops leave their black",
    records: [stretchMode(1), stretchBlt({ dest: [0, 0, 2, 1], colors: [[W, K, W, W]] })],
    pixels: "KW.. ...."
  },
  {
    when: "they leave their white",
    records: [stretchMode(2), stretchBlt({ dest: [0, 0, 2, 1], colors: [[K, W, K, K]] })],
    pixels: "WK.. ...."
  },
  {
    when: "they leave nothing",
    records: [stretchMode(3), stretchBlt({ dest: [0, 0, 2, 1], colors: [[K, W, K, R]] })],
    pixels: "WR.. ...."
  },
  {
    when: "a destination that runs backwards mirrors, from its first pixel on",
    records: [stretchBlt({ dest: [2, 0, -3, 2], colors: [[R, G, B]] })],
    pixels: "BGR. BGR."
  },
  {
    when: "source and surface are combined bit by bit",
    records: [
      stretchBlt({ dest: [0, 0, 4, 1], colors: [[R, G, B, W]] }),
      stretchBlt({ dest: [0, 0, 4, 1], colors: [[W, W, K, W]], rop: 0x00660046 })
    ],
    pixels: `${(W ^ R).toString(16)}${(W ^ G).toString(16)}BK ....`
  },
  {
    when: "one colour is transparent",
    records: [
      blit(
        EMR.transparentBlt,
        { dest: [0, 0, 4, 1], colors: [[R, G, R, B]], rop: 0x0000ff },
        i32(4, 1)
      )
    ],
    pixels: ".G.B ...."
  }
])("sets the pixels that GDI sets: $when", async ({ records, pixels }) => {
  expect(await drawn(...records)).toBe(pixels)
})

/** One bit a pixel, each row in four bytes. */
function maskOf(...rows: readonly number[]): { readonly bmi: Piece; readonly bits: Piece } {
  // The height is positive, so rows are stored from the bottom up and have to be reversed. Black
  // and white follow the 40 bytes of header as palette, which makes 48. The leftmost pixel is the
  // highest bit: 0b0110 becomes 0b01100000.
  return {
    bmi: join([i32(40, 4, rows.length), i16(1, 1), i32(0, 0, 0, 0, 0, 0, 0, W)]),
    bits: join(rows.toReversed().map((row) => bytes(row << 4, 0, 0, 0)))
  }
}

function maskBlt(rop: number): Piece {
  const { bmi, bits } = dib24([[R, G, B, W]])
  const mask = maskOf(0b0110)
  // Compared with `blit`, three more integers place the mask and four more locate its header and
  // bits: 100 + 12 + 16.
  const start = 128
  return emfRecord(
    EMR.maskBlt,
    i32(0, 0, -1, -1, 0, 0, 4, 1, rop, 0, 0),
    identity,
    i32(0, 0, start, 40, start + 40, bits.length, 0, 0, 0),
    i32(start + 40 + bits.length, 48, start + 88 + bits.length, 4),
    bmi,
    bits,
    mask.bmi,
    mask.bits
  )
}

// The highest byte is the operation where the mask has 0, the next one where it has 1. So
// 0xaacc0000 keeps the surface outside and copies green and blue inside. `| 0` turns the number
// into the signed one that a 32-bit field holds.
it.each([
  { when: "the rest stays", rop: 0xaacc0000 | 0, pixels: ".GB. ...." },
  { when: "the rest becomes black", rop: 0x00cc0000, pixels: "KGBK ...." },
  { when: "the rest is copied", rop: 0xcc000000 | 0, pixels: "RKK. ...." }
])("copies through a mask, where $when", async ({ rop, pixels }) => {
  expect(await drawn(maskBlt(rop))).toBe(pixels)
})

it("turns a bitmap into the parallelogram that it is asked for", async () => {
  const { bmi, bits } = dib24([[R, G]])
  // The three points are where the upper left, upper right and lower left corners go: (1, 0), (1,
  // 2) and (0, 0). The source's row therefore runs down the first column, red above green.
  const record = emfRecord(
    EMR.plgBlt,
    i32(0, 0, -1, -1, 1, 0, 1, 2, 0, 0, 0, 0, 2, 1),
    identity,
    i32(0, 0, 140, 40, 180, bits.length, 0, 0, 0, 0, 0, 0, 0),
    bmi,
    bits
  )
  expect(await drawn(record)).toBe("R... G...")
})

// -1 means that the surface stays as it is. Colours already contain their alpha: with alpha 128,
// blue 255 is added to 255 * 127 / 255 = 127, and the sum 382 is 0x17e, whose upper bit lands in
// green.
it.each([
  { when: "nothing of it is asked for", s: 0xff0000ff, d: R, sca: 0, srcAlpha: false, becomes: -1 },
  { when: "it is mixed evenly", s: 0xff000000, d: W, sca: 128, srcAlpha: true, becomes: 0x7f7f7f },
  { when: "a pixel is clear", s: 0x00ffffff, d: R, sca: 255, srcAlpha: true, becomes: -1 },
  { when: "blue carries over", s: 0x800000ff, d: 0xff, sca: 255, srcAlpha: true, becomes: 0x17e }
])("blends with alpha when $when", ({ s, d, sca, srcAlpha, becomes }) => {
  expect(alphaBlendPixel(s, d, sca, srcAlpha)).toBe(becomes)
})
