import { expect, it } from "vitest"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import type { RendererBodyProperties, RendererParagraph } from "../../model/RendererText.ts"
import { aParagraph, aRun, aTextBody, squareMeasurer } from "../fixtures/aTextBody.ts"
import { layoutTextBody } from "./layoutTextBody.ts"
import { resolveTextDimensions } from "./resolveTextDimensions.ts"

/**
 * EMU in one pixel: frames and margins are given in EMU, while the layout answers in pixels.
 */
const PIXEL = 9525
const context = createRendererContext({ textMeasurer: squareMeasurer })

/** In a frame of 100 by 100 pixels. */
function layOut(
  paragraphs: readonly RendererParagraph[],
  properties: Partial<RendererBodyProperties> = {}
) {
  const frame = { extentWidth: 100 * PIXEL, extentHeight: 100 * PIXEL }
  return layoutTextBody(aTextBody(paragraphs, properties), frame, context)!
}

const placesOf = (...given: Parameters<typeof layOut>) =>
  layOut(...given).lines.map(({ lineStartX, baseline }) => [lineStartX, baseline])

it.each([
  { anchor: "t", text: "a\nb", baselines: [7.5, 17.5] },
  { anchor: "ctr", text: "a\nb", baselines: [47.5, 57.5] },
  { anchor: "b", text: "a\nb", baselines: [87.5, 97.5] },
  { anchor: "b", text: "\n".repeat(10) + "b", baselines: [7.5, 17.5] },
  { anchor: "ctr", text: "\n".repeat(11) + "b", baselines: [-2.5, 7.5] }
] as const)("anchors text at $anchor", ({ anchor, text, baselines }) => {
  // Two lines are 20 high, so centred text begins at 40 and its first baseline is 47.5. Text that
  // is too high behaves differently by anchor: 11 lines at the bottom still begin at 0, while 12
  // centred lines begin at -10 and run over both ends.
  const { lines } = layOut([aParagraph(text)], { anchor })
  expect(lines.slice(0, 2).map(({ baseline }) => baseline)).toEqual(baselines)
})

it.each([
  { align: "left", starts: [0, 0] },
  { align: "center", starts: [10, 20] },
  { align: "right", starts: [20, 40] },
  { align: "justify", starts: [0, 0], spacing: 20 },
  { align: "justify", rightToLeft: true, starts: [0, 40], spacing: 20 },
  { align: "right", rightToLeft: true, starts: [20, 40] }
] as const)("aligns lines: $align, $rightToLeft", ({ starts, spacing = 0, ...properties }) => {
  // Wraps into "aaaa bbb" with 80 pixels and "ccc dd" with 60, which leaves 20 and 40 to share
  // out.
  const { lines } = layOut([aParagraph("aaaa bbb ccc dd", properties)])
  expect(lines.map(({ lineStartX }) => lineStartX)).toEqual(starts)
  // The one blank of the first line takes all 20 spare pixels; the second line ends the paragraph
  // and isn't stretched.
  expect(lines.map(({ wordSpacing }) => wordSpacing)).toEqual([spacing, 0])
})

it.each([
  { align: "left", starts: [30, 30] },
  { align: "center", starts: [30, 40] },
  { align: "right", starts: [30, 50] }
] as const)("stands in the middle as a whole, its lines aligned: $align", ({ align, starts }) => {
  // The widest line has 40 pixels, so the block begins at 30; "bb" then moves by 10 or 20 within
  // the block, not within the frame.
  const { lines } = layOut([aParagraph("aaaa\nbb", { align })], { anchorCenter: true })
  expect(lines.map(({ lineStartX }) => lineStartX)).toEqual(starts)
})

it.each([
  { spaced: "single", properties: {}, baselines: [7.5, 17.5, 27.5] },
  {
    spaced: "by a share, the first line too",
    properties: { lineSpacing: { type: "pct", value: 200_000 } },
    baselines: [15, 35, 55]
  },
  {
    spaced: "exactly",
    properties: { lineSpacing: { type: "pts", value: 1500 } },
    baselines: [15, 35, 55]
  },
  {
    spaced: "between paragraphs alone",
    properties: {
      spaceBefore: { type: "pts", value: 300 },
      spaceAfter: { type: "pct", value: 50_000 }
    },
    baselines: [7.5, 17.5, 36.5]
  }
] as const)("spaces lines $spaced", ({ properties, baselines }) => {
  // In the last case "c" follows a bottom of 20, half a line (5) after the first paragraph and 3
  // points (4 pixels) before the second: 29 + 7.5 = 36.5. The space before the first paragraph
  // isn't applied.
  const { lines } = layOut([aParagraph("a\nb", properties), aParagraph("c", properties)])
  expect(lines.map(({ baseline }) => baseline)).toEqual(baselines)
})

it("is as high as its lines, whatever their spacing", () => {
  const heights = [50_000, 100_000, 200_000].map((value) => {
    const lineSpacing = { type: "pct", value } as const
    return layOut([aParagraph("a\nb", { lineSpacing })]).totalTextHeight
  })
  expect(heights).toEqual([10, 20, 40])
})

it("fills one column after the other, the last one with all the rest", () => {
  // Leaves a height of 25, room for two lines, and columns of (100 - 20) / 2 = 40 pixels, the
  // second of which begins at 60.
  const columns = { numCol: 2, spcCol: 20 * PIXEL, marginBottom: 75 * PIXEL }
  expect(placesOf([aParagraph("a\nb\nc\nd\ne")], columns)).toEqual([
    [0, 7.5],
    [0, 17.5],
    [60, 7.5],
    [60, 17.5],
    [60, 27.5]
  ])
  // The third line opens the second column, which stands at the left when columns run from the
  // right.
  expect(placesOf([aParagraph("a\nb\nc")], { ...columns, rtlCol: true })[2]).toEqual([0, 7.5])
})

it("draws shrunken text in whole points, and shrinks it further where our font is wider", () => {
  const text = aParagraph([aRun("x".repeat(10), { fontSize: 16 })])
  const scaled = { autoFit: "normAutofit", fontScale: 0.85 } as const
  const [line] = layOut([text], scaled).lines
  // 16 * 0.85 is 13.6, drawn as 14.
  expect(line!.segments[0]!.properties.fontSize).toBe(14)
  const tooMuch = [aParagraph("x ".repeat(200))]
  expect(layOut(tooMuch, scaled).totalTextHeight).toBeLessThanOrEqual(100)
  // With a measurer that claims exact widths the text isn't shrunk further: five "x " fit a line,
  // so 200 of them make 40 lines of 10 pixels.
  const exact = { ...squareMeasurer, measuresExactly: () => true }
  const frame = { extentWidth: 100 * PIXEL, extentHeight: 100 * PIXEL }
  const drawnByAuthor = layoutTextBody(
    aTextBody(tooMuch, { autoFit: "normAutofit" }),
    frame,
    createRendererContext({ textMeasurer: exact })
  )
  expect(drawnByAuthor!.totalTextHeight).toBe(400)
})

it.each([
  { vert: "horz", left: 1, top: 2, right: 3, bottom: 4 },
  { vert: "eaVert", left: 2, top: 3, right: 4, bottom: 1 },
  { vert: "vert270", left: 4, top: 1, right: 2, bottom: 3 }
] as const)("turns the insets with the text: $vert", ({ vert, left, top, right, bottom }) => {
  const { bodyProperties } = aTextBody([], {
    vert,
    marginLeft: PIXEL,
    marginTop: 2 * PIXEL,
    marginRight: 3 * PIXEL,
    marginBottom: 4 * PIXEL
  })
  // Turned text swaps width and height, and each inset stays at its edge of the frame: for eaVert
  // the frame's top inset of 2 is where lines begin, so it becomes the left one.
  const isTurned = vert !== "horz"
  expect(resolveTextDimensions(bodyProperties, 50, 80)).toEqual({
    width: isTurned ? 80 : 50,
    height: isTurned ? 50 : 80,
    marginLeftPx: left,
    marginTopPx: top,
    marginRightPx: right,
    marginBottomPx: bottom
  })
})
