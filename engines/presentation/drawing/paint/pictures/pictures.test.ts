/*
 * Renders whole slides to pixels and compares the colours in the middle of four stripes, so crops,
 * tiles, flips, effects and holes are judged by what is seen. `anImage` makes a picture exactly as
 * large as the slide, and `colorsOn` draws a slide and samples one row of it. Where a helper's
 * result says enough, such as a clip path, a box or a font size, the test checks that result
 * directly.
 */
import { Resvg } from "@resvg/resvg-wasm"
import { beforeAll, describe, expect, it } from "vitest"
import { startResvg } from "../../../../metafile/fixtures/startResvg.ts"
import { hexToRgb } from "../../../../office-files/index.ts"
import { createRendererContext } from "../../fonts/RendererContext.ts"
import type { RendererBlipEffects } from "../../model/RendererPaint.ts"
import type { RendererGroup, RendererImage, RendererSlide } from "../../model/RendererSlide.ts"
import { aFrame, anOutline, aShape, aSlide } from "../../svg/fixtures/sampleSlides.ts"
import { renderSlide } from "../../svg/renderSlide.ts"
import { backgroundImageBox } from "./backgroundImageBox.ts"
import { clipToGeometry } from "./clipToGeometry.ts"
import { renderPlaceholder } from "./renderPlaceholder.ts"

// Resvg runs as WebAssembly, which must be loaded before the first picture is drawn.
beforeAll(startResvg)

const [black, white, red, grey] = ["#000000", "#FFFFFF", "#FF0000", "#808080"]

/** Four upright stripes. */
const stripes = [black, white, red, grey]
  .map((color, index) => `<rect x="${index * 10}" width="10" height="10" fill="${color}"/>`)
  .join("")
const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="10">${stripes}</svg>`

/** 40 by 10 pixels. */
function anImage(given: Partial<RendererImage> = {}): RendererImage {
  // Slide, box and picture have the same size, so without further settings each stripe keeps its
  // 10 pixels and a sample tells which part of the picture has come to lie there.
  return {
    type: "image",
    transform: aFrame(0, 0, 40, 10),
    imageData: btoa(picture),
    mimeType: "image/svg+xml",
    effects: null,
    ...given
  }
}

/** In the middle of each stripe, on white paper. */
const colorsOf = (given: Partial<RendererImage>, y = 5): Promise<readonly string[]> =>
  colorsOn(aSlide([anImage(given)]), y)

async function colorsOn(slide: RendererSlide, y = 5): Promise<readonly string[]> {
  const svg = await renderSlide(slide, { width: 40, height: 10 }, createRendererContext())
  const { pixels } = new Resvg(svg).render()
  return [5, 15, 25, 35].map((x) => {
    // Each pixel has four bytes, row after row of 40 pixels, and the alpha is left out. For x = 15
    // and y = 5 that is pixel 215, bytes 860 to 862.
    const bytes = pixels.subarray((y * 40 + x) * 4, (y * 40 + x) * 4 + 3)
    return `#${Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("")}`.toUpperCase()
  })
}

const color = (hex: string, alpha = 1) => ({ hex, alpha })
const none: RendererBlipEffects = {
  grayscale: false,
  biLevel: null,
  blur: null,
  lum: null,
  duotone: null,
  clrChange: null
}

// The colours follow from the filters' sums. Red has a luminance of 0.299, so it becomes 76, or
// 4C, in grey and falls below the threshold of a half, while the grey of 128 lies just above it.
// Washing out has a slope of 0.3 and an intercept of 0.7, which lifts black to B3.
it.each([
  { when: "grey", effects: { grayscale: true }, colors: [black, white, "#4C4C4C", grey] },
  {
    when: "black and white",
    effects: { biLevel: { threshold: 50_000 } },
    colors: [black, white, black, white]
  },
  {
    when: "in two colours",
    effects: { duotone: { color1: color("#0000FF"), color2: color("#FFFF00") } },
    colors: ["#0000FF", "#FFFF00", "#4C4CB3", "#80807F"]
  },
  {
    when: "without its red",
    effects: { clrChange: { clrFrom: color(red), clrTo: color(red, 0) } },
    colors: [black, white, white, grey]
  },
  {
    when: "washed out",
    effects: { lum: { brightness: 70_000, contrast: -70_000 } },
    colors: ["#B3B3B3", white, "#FFB3B3", "#D9D9D9"]
  },
  {
    when: "half there",
    effects: { alphaModFix: 50_000 },
    colors: [grey, white, "#FF8080", "#C0C0C0"]
  }
])("shows a picture $when", async ({ effects, colors }) => {
  const drawn = await colorsOf({ blipEffects: { ...none, ...effects } })
  // A difference of one is let pass because renderers round: washed-out black is 0.7 × 255 =
  // 178.5.
  drawn.forEach((hex, index) => expect(differenceOf(hex, colors[index]!)).toBeLessThanOrEqual(1))
})

/** The largest one of a channel. */
function differenceOf(hex: string, other: string): number {
  const others = hexToRgb(other)
  return Math.max(...hexToRgb(hex).map((channel, index) => Math.abs(channel - others[index]!)))
}

/**
 * Shares of the width and height: a positive one cuts off or insets, a negative one adds room or
 * reaches beyond.
 */
const whole = { left: 0, top: 0, right: 0, bottom: 0 }
/**
 * Half as wide, a tile takes 20 pixels and each stripe 5. The second tile is mirrored, so from x =
 * 20 on the stripes run grey, red, white, black.
 */
const tile = { tx: 0, ty: 0, sx: 0.5, sy: 1, flip: "x", align: "tl" } as const
const pixels = 9525

describe("a picture in its box", () => {
  // With a left crop of -1 the picture shrinks into the right half, with stripes 5 pixels wide
  // from x = 20. The white at x = 25 is therefore its second stripe, while the first two samples
  // are paper. With a right stretch of -1 the picture is 80 pixels wide, and only black and white
  // remain in the box.
  it.each([
    { when: "cropped", given: { crop: { ...whole, left: 0.5 } }, colors: [red, red, grey, grey] },
    {
      when: "with room around it",
      given: { crop: { ...whole, left: -1 } },
      colors: [white, white, white, grey]
    },
    {
      when: "inset",
      given: { stretch: { ...whole, left: 0.5 }, crop: { ...whole, left: 0.5 } },
      colors: [white, white, red, grey]
    },
    {
      when: "reaching beyond the box",
      given: { stretch: { ...whole, right: -1 } },
      colors: [black, black, white, white]
    },
    {
      when: "flipped",
      given: { transform: aFrame(0, 0, 40, 10, { flipH: true }) },
      colors: [grey, red, white, black]
    },
    {
      when: "repeated, every second time in a mirror",
      given: { tile, imageSize: { width: 40 * pixels, height: 10 * pixels } },
      colors: [white, grey, red, black]
    },
    {
      when: "on a colour",
      given: {
        fill: { type: "solid", color: color(red) },
        blipEffects: { ...none, alphaModFix: 0 }
      },
      colors: [red, red, red, red]
    }
  ] as const)("lies $when", async ({ given, colors }) => {
    expect(await colorsOf(given)).toEqual(colors)
  })

  it("is cut to its geometry, but its outline isn't", async () => {
    const geometry = { type: "preset", preset: "rtTriangle", adjustValues: {} } as const
    // The long side falls from the top left to the bottom right, so in row 7 the picture ends at
    // about x = 30 and the last sample is paper.
    expect(await colorsOf({ geometry }, 7)).toEqual([black, white, red, white])
    const outline = anOutline({ width: 4 * pixels, fill: { type: "solid", color: color(red) } })
    // Half of the 4 pixels lie inside the edge, over rows 0 and 1, so row 1 is red only if the
    // outline is drawn above the picture.
    expect(await colorsOf({ outline }, 1)).toEqual([red, red, red, red])
  })
})

// The rectangle must leave both the markup and the definitions alone. The can has to lose its
// unfilled path, since a clip path would take that for an area too.
it.each([
  { preset: "rect", clip: undefined },
  {
    preset: "roundRect",
    clip: /^<clipPath id="geometry-[\da-f-]{36}"><path [^>]*\/><\/clipPath>$/
  },
  // Its third path is a line alone.
  { preset: "can", clip: /^<clipPath [^>]*>(<path clip-rule="evenodd" [^>]*\/>){2}<\/clipPath>$/ }
])("clips to the areas of the preset $preset", ({ preset, clip }) => {
  const definitions: string[] = []
  const geometry = { type: "preset", preset, adjustValues: {} } as const
  const inner = clipToGeometry("<image/>", geometry, 100, 50, definitions)
  if (clip) expect(definitions).toEqual([expect.stringMatching(clip)])
  else expect([inner, definitions]).toEqual(["<image/>", []])
})

it("fills a slide with the uncropped part of a picture, in whole pixels", () => {
  const crop = { left: 0.25, top: 0, right: 0.25, bottom: 0.1 }
  // Half of the width is left, so the picture is 100 / 0.5 = 200 wide and starts at -0.25 × 200.
  // The height of 50 / 0.9 = 55.6 is rounded to 56, while an uncropped one keeps its fraction.
  expect(backgroundImageBox(crop, 100, 50)).toMatchObject({ x: -50, width: 200, height: 56 })
  expect(backgroundImageBox(undefined, 100, 50.5)).toMatchObject({ x: 0, height: 50.5 })
})

it.each([
  { width: 400, height: 100, fontSize: 12.5 },
  { width: 20, height: 20, fontSize: 8 },
  { width: 1000, height: 1000, fontSize: 24 }
])("labels a metafile that can't be shown, $width wide", ({ width, height, fontSize }) => {
  // The letters don't grow in step with the box: one 50 times as wide has them only three times as
  // large.
  expect(renderPlaceholder("image/emf", width, height)).toContain(`font-size="${fontSize}"`)
})

it("shows the slide's background through a hole, however its groups lie", async () => {
  // If the flip reached the background too, white would come before black.
  const hole = aShape({
    transform: aFrame(0, 0, 20, 10, { flipH: true }),
    fill: { type: "background" }
  })
  // The half turn about the group's middle would likewise swap red and grey if the hole took the
  // background along.
  const group: RendererGroup = {
    type: "group",
    transform: aFrame(20, 0, 20, 10, { rotation: 180 }),
    childTransform: aFrame(0, 0, 20, 10),
    children: [hole],
    effects: null
  }
  const sheet = aShape({ transform: aFrame(0, 0, 40, 10) })
  const background = { fill: { ...anImage(), type: "image" as const } }
  expect(await colorsOn({ ...aSlide([sheet, hole]), background })).toEqual([
    black,
    white,
    "#4472C4",
    "#4472C4"
  ])
  expect(await colorsOn({ ...aSlide([sheet, group]), background })).toEqual([
    "#4472C4",
    "#4472C4",
    red,
    grey
  ])
})
