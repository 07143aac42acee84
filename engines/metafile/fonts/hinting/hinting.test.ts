/*
 * Checks the hinting code from whole fonts down to single helpers. Most cases put a short byte
 * program into a one-box font, parse it and compare the coordinates that hintGlyph returns, in
 * 64ths of a pixel. The others call setSuperRound, moveAmt and iupInterpolate directly, where
 * exact rounding matters.
 */
import { expect, it } from "vitest"
import { writeFont } from "../../fixtures/writeFont.ts"
import { parseFontFile } from "../files/parseFontFile.ts"
import { defaultGS, setSuperRound } from "./GraphicsState.ts"
import { HintedSize, type HintingOptions } from "./HintedSize.ts"
import { iupInterpolate } from "./iupInterpolate.ts"

const blackAndWhite = { version: 35, grayscale: false, gdiArithmetic: false }
const clearType = { ...blackAndWhite, version: 40 }

/** A box whose units are 64ths of a pixel at 10 pixels per em. */
function boxAfter(program: readonly number[], options: HintingOptions = blackAndWhite) {
  // The sides miss the grid on purpose: rounding takes 100 to 128 and 90 to 64, so a move to the
  // grid shows in the result.
  const box = [[0, 0] as const, [0, 100] as const, [90, 100] as const, [90, 0] as const]
  const [face] = parseFontFile(
    writeFont({
      unitsPerEm: 640,
      advance: 150,
      cvt: [70, 300],
      glyphs: [{ character: "A", contours: [box], program }]
    })
  )
  const { xs, ys, advance } = new HintedSize(face!, 10, 10, options).hintGlyph(1)
  return { xs: Array.from(xs), ys: Array.from(ys), advance }
}

// In the stem rows 70 is 20 away from the width 90 and is used, while 300 is 210 away and gives
// way to 90; both end at 64. The function adds 64 three times, so 100 becomes 292. The endless
// program is cut off, yet the point that it had already moved stays at 128.
it.each([
  { when: "no program runs", program: [], xs: [0, 0, 90, 90], ys: [0, 100, 100, 0] },
  {
    when: "a point goes to the grid and its neighbours follow",
    program: [0x00, 0xb0, 2, 0x2f, 0x30],
    xs: [0, 0, 90, 90],
    ys: [28, 128, 128, 28]
  },
  {
    when: "a stem takes the width of a near control value",
    program: [0x01, 0xb0, 0, 0x10, 0xb1, 3, 0, 0xec],
    xs: [0, 0, 90, 64],
    ys: [0, 100, 100, 0]
  },
  {
    when: "a control value is too far from the outline",
    program: [0x01, 0xb0, 0, 0x10, 0xb1, 3, 1, 0xec],
    xs: [0, 0, 90, 64],
    ys: [0, 100, 100, 0]
  },
  {
    when: "a delta applies at this size, another one at the next",
    program: [0x00, 0xb4, 0x17, 2, 0x27, 1, 2, 0x5d],
    xs: [0, 0, 90, 90],
    ys: [0, 100, 92, 0]
  },
  {
    when: "deltas claim more pairs than the stack has",
    program: [0x00, 0xb5, 9, 0x18, 1, 0x17, 2, 3, 0x5d],
    xs: [0, 0, 90, 90],
    ys: [0, 108, 92, 0]
  },
  {
    when: "a function runs three times",
    program: [0xb0, 5, 0x2c, 0xb1, 2, 64, 0x38, 0x2d, 0x00, 0xb1, 3, 5, 0x2a],
    xs: [0, 0, 90, 90],
    ys: [0, 100, 292, 0]
  },
  {
    when: "a program never ends",
    program: [0x00, 0xb0, 2, 0x2f, 0xb8, 0xff, 0xfd, 0x1c],
    xs: [0, 0, 90, 90],
    ys: [0, 100, 128, 0]
  }
])("$when", ({ program, xs, ys }) => {
  expect(boxAfter(program)).toMatchObject({ xs, ys })
})

it("keeps shapes along x for smoothed letters, and the places that programs ask for", () => {
  // Rounds point 2 along x and then along y; with version 40 only the second shows, so x stays 90.
  const roundsBoth = [0x01, 0xb0, 2, 0x2f, 0x00, 0xb0, 2, 0x2f]
  expect(boxAfter(roundsBoth, clearType)).toMatchObject({
    xs: [0, 0, 90, 90],
    ys: [0, 100, 128, 0]
  })
  // Stores 1 in place 8, reads it and moves the point up by that many pixels.
  const readsPlace8 = [0xb1, 8, 1, 0x42, 0x00, 0xb1, 2, 8, 0x43, 0x58, 0x2f, 0x59]
  // The value read is the condition of an if: being non-zero, it lets 0x2f round point 2 from 100
  // to 128.
  expect(boxAfter(readsPlace8).ys).toEqual([0, 100, 128, 0])
  expect(boxAfter(readsPlace8, clearType).ys).toEqual([0, 100, 100, 0])
})

// The two top bits choose the period, and the low four, less 4, count eighths of it for the
// threshold: 0x41 gives (1 - 4) * 64 / 8 = -24.
it.each([
  { selector: 0x48, period: 64, phase: 0, threshold: 32 },
  { selector: 0x41, period: 64, phase: 0, threshold: -24 },
  { selector: 0x08, period: 32, phase: 0, threshold: 16 }
])("unpacks the rounding $selector", ({ selector, ...rounding }) => {
  const gs = defaultGS()
  setSuperRound(gs, 0x4000, selector)
  expect(gs).toMatchObject(rounding)
})

it("moves points as GDI rounds", () => {
  const [face] = parseFontFile(writeFont())
  const size = new HintedSize(face!, 10, 10, { ...blackAndWhite, gdiArithmetic: true })
  size.gs.fvIsPv = false
  size.fDotP = 8192
  // The exact result is 10 * 6144 / 8192 = 7.5, a half on which the axes differ: x drops it and y
  // rounds away from zero.
  const moves = [10, -10].flatMap((distance) =>
    [true, false].map((alongX) => size.moveAmt(distance, 6144, alongX))
  )
  expect(moves).toEqual([7, 8, -7, -8])
})

it("collapses points between two that came to lie on each other", () => {
  const orgs = Int32Array.of(0, 30, 60, 90)
  const curs = Int32Array.of(64, 30, 60, 64)
  // Both references now lie at 64, so the range between them is 0 and the inner points land on 64
  // too.
  iupInterpolate(orgs, curs, orgs, 1, 2, 0, 3, false)
  expect([...curs]).toEqual([64, 64, 64, 64])
})
