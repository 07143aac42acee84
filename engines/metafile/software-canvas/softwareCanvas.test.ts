/*
 * Draws small scenes on an in-memory raster surface, reads the pixels back and compares them with
 * exact values worked out by hand. The surfaces are only a few pixels wide, so a failure shows
 * which column or row went wrong. Scenes go through the public drawing calls, so path, clip, paint
 * and mixing are tested together. A few tests call helpers directly, where pixels would not show
 * the result clearly.
 */
import { expect, it } from "vitest"
import type { DrawingSurface } from "../surface/DrawingSurface.ts"
import { hairlineCubicSegments } from "./hairlines.ts"
import { pointInPolylines } from "./pointInPolylines.ts"
import { SoftwareRasterCanvas, unpremultiplyTable } from "./SoftwareRasterCanvas.ts"
import { SoftwareRasterContext } from "./SoftwareRasterContext.ts"

function surface(width = 8, height = 4): SoftwareRasterContext {
  return new SoftwareRasterContext(new SoftwareRasterCanvas(width, height))
}

/** Red, green, blue and alpha of some pixels of the top row. */
function pixels(ctx: DrawingSurface, ...columns: readonly number[]): readonly number[][] {
  // The row comes back as flat bytes, four to a pixel, so column 2 is bytes 8 to 11. Plain arrays
  // are made of them to compare with the literals below.
  const { data } = ctx.getImageData(0, 0, ctx.canvas.width, 1)
  return columns.map((x) => Array.from(data.subarray(x * 4, x * 4 + 4)))
}

const red = [255, 0, 0, 255]
const clear = [0, 0, 0, 0]

// Each `row` lists columns 0, 1 and 2 of the top row, so a scene has to show its effect there.
it.each<{
  when: string
  draw: (ctx: SoftwareRasterContext) => void
  row: readonly (readonly number[])[]
}>([
  {
    when: "a pixel is half covered",
    // The rectangle runs from 1 to 2.5. Half of column 2 is covered, and 0.5 * 255 = 127.5 rounds
    // to 128.
    draw: (ctx) => ctx.fillRect(1, 0, 1.5, 4),
    row: [clear, red, [255, 0, 0, 128]]
  },
  {
    when: "clips meet, and a restore ends them",
    draw: (ctx) => {
      ctx.save()
      // Columns 0 to 1 and 1 to 2 share only column 1, which is all that the wide fill may reach.
      // Column 2 turns red only if the restore has lifted the clip.
      for (const [x, w] of [
        [0, 2],
        [1, 2]
      ] as const) {
        ctx.beginPath()
        ctx.rect(x, 0, w, 4)
        ctx.clip()
      }
      ctx.fillRect(0, 0, 8, 4)
      ctx.restore()
      ctx.fillRect(2, 0, 1, 4)
    },
    row: [clear, red, red]
  },
  {
    when: "a rule leaves the middle free",
    draw: (ctx) => {
      ctx.rect(0, 0, 3, 4)
      // Column 1 is now enclosed twice, which even-odd counts as outside; the nonzero rule would
      // fill it.
      ctx.rect(1, 0, 1, 4)
      ctx.fill("evenodd")
    },
    row: [red, clear, red]
  },
  {
    when: "a dashed line starts inside a gap",
    draw: (ctx) => {
      ctx.lineWidth = 2
      ctx.setLineDash([1, 1])
      // The offset skips the first dash, so the line opens with a gap from 0 to 1, then a dash
      // from 1 to 2. At width 2 around y = 0.5 it covers the full height of the top row.
      ctx.lineDashOffset = 1
      ctx.moveTo(0, 0.5)
      ctx.lineTo(3, 0.5)
      ctx.stroke()
    },
    row: [clear, red, clear]
  },
  {
    when: "a picture is enlarged without smoothing, and a rectangle cleared",
    draw: (ctx) => {
      // One red and one blue pixel, each stretched over two columns. Smoothing would blend them
      // around column 2.
      const data = Uint8Array.of(255, 0, 0, 255, 0, 0, 255, 255)
      ctx.imageSmoothingEnabled = false
      ctx.drawImage({ kind: "rgba", data, width: 2, height: 1 }, 0, 0, 4, 4)
      ctx.clearRect(1, 0, 1, 4)
    },
    row: [red, clear, [0, 0, 255, 255]]
  },
  {
    when: "colours are inverted",
    draw: (ctx) => {
      ctx.fillStyle = "#00ffff"
      ctx.fillRect(0, 0, 1, 4)
      // White minus cyan leaves red in column 0; the other columns are never drawn on.
      ctx.globalCompositeOperation = "difference"
      ctx.fillStyle = "#ffffff"
      ctx.fillRect(0, 0, 1, 4)
    },
    row: [red, clear, clear]
  },
  {
    when: "a pattern repeats from its own place on",
    draw: (ctx) => {
      const data = Uint8Array.of(255, 0, 0, 255, 0, 0, 0, 0)
      const pattern = ctx.createPattern({ data, width: 2, height: 1 }, "")!
      // Moves the pattern one pixel right, so its clear second pixel falls on column 0 and its red
      // one on column 1.
      pattern.setTransform({ e: 1 })
      ctx.imageSmoothingEnabled = false
      ctx.fillStyle = pattern
      ctx.fillRect(0, 0, 8, 4)
    },
    row: [clear, red, clear]
  }
])("draws what a browser's canvas draws: $when", ({ draw, row }) => {
  const ctx = surface()
  ctx.fillStyle = "#ff0000"
  ctx.strokeStyle = "#ff0000"
  draw(ctx)
  expect(pixels(ctx, 0, 1, 2)).toEqual(row)
})

it.each([
  { when: "it lies on a row", line: [0, 1.5, 6, 1.5], rows: ["000000", "999999", "000000"] },
  { when: "it lies between two", line: [0, 2, 6, 2], rows: ["000000", "444444", "555555"] },
  {
    when: "it ends inside pixels",
    line: [1.5, 1.5, 3.5, 1.5],
    rows: ["000000", "049400", "000000"]
  },
  {
    when: "it begins far outside",
    line: [-1e6, 1.5, 2, 1.5],
    rows: ["000000", "990000", "000000"]
  },
  { when: "it runs down", line: [0, 0, 3, 3], rows: ["900000", "090000", "009000"] }
] as const)("shares out a thin line between the pixels beside it when $when", ({ line, rows }) => {
  const ctx = surface(6, 3)
  ctx.moveTo(line[0], line[1])
  ctx.lineTo(line[2], line[3])
  ctx.stroke()
  const { data } = ctx.getImageData(0, 0, 6, 3)
  // Dividing by 25.6 turns alpha into one digit: 255 gives 9, 128 gives 5 and 127 gives 4. A line
  // midway between two rows may therefore show as 4 and 5, although the halves differ only by
  // rounding.
  const tenths = Array.from({ length: 18 }, (_, i) => Math.floor(data[i * 4 + 3]! / 25.6)).join("")
  expect([tenths.slice(0, 6), tenths.slice(6, 12), tenths.slice(12)]).toEqual(rows)
})

it("takes more pieces for a thin curve the more it bends", () => {
  // Evenly spaced control points on a straight line need no division at all.
  expect(hairlineCubicSegments(0, 0, 1, 0, 2, 0, 3, 0)).toBe(1)
  expect(hairlineCubicSegments(0, 0, 1, 0.2, 2, 0, 3, 0)).toBe(2)
  expect(hairlineCubicSegments(0, 0, 1e6, 0, 2, 0, 3, 0)).toBe(512)
})

it("fills the same between its sides wherever a shape goes beyond the surface", () => {
  // Only the step at (2, 1) lies on the surface. Row 0 is filled up to x = 2 and the rows below
  // entirely, though their left and right sides are far outside.
  const ctx = surface(4, 3)
  ctx.moveTo(-100, -50)
  ctx.lineTo(2, -50)
  ctx.lineTo(2, 1)
  ctx.lineTo(900, 1)
  ctx.lineTo(900, 70)
  ctx.lineTo(-100, 70)
  ctx.fill()
  const { data } = ctx.getImageData(0, 0, 4, 3)
  const shown = Array.from({ length: 12 }, (_, i) => (data[i * 4 + 3] === 255 ? "#" : ".")).join("")
  expect(shown).toBe("##..########")
})

it("joins the sides of a thick line without holes and without darker seams", () => {
  const ctx = surface(20, 20)
  ctx.strokeStyle = "rgba(0,0,0,0.5)"
  ctx.lineWidth = 6
  ctx.moveTo(4, 16)
  ctx.lineTo(4, 4)
  ctx.lineTo(16, 4)
  ctx.stroke()
  const { data } = ctx.getImageData(0, 0, 20, 20)
  // All edges lie on whole pixels, so alpha is 0 or 0.5 * 255 rounded to 128. Parts mixed twice
  // would come out darker and add a third value.
  const alphas = new Set(Array.from({ length: 400 }, (_, i) => data[i * 4 + 3]))
  expect(alphas).toEqual(new Set([0, 128]))
  // Pixel (1, 1) is the outer tip of the corner, which the default miter join has to fill.
  expect(data[(1 * 20 + 1) * 4 + 3]).toBe(128)
})

it("switches colour at once where two stops share an offset, and refuses bad stops", () => {
  const ctx = surface()
  // Both middle stops lie at x = 1. The centres of columns 0 and 1, at 0.5 and 1.5, fall on either
  // side.
  const gradient = ctx.createLinearGradient(0, 0, 2, 0)
  for (const [offset, color] of [
    [0, "#ff0000"],
    [0.5, "#ff0000"],
    [0.5, "#0000ff"]
  ] as const) {
    gradient.addColorStop(offset, color)
  }
  ctx.fillStyle = gradient
  ctx.fillRect(0, 0, 8, 4)
  expect(pixels(ctx, 0, 1)).toEqual([red, [0, 0, 255, 255]])
  expect(() => gradient.addColorStop(1.5, "#000000")).toThrow("Gradient stop offset out of range")
  expect(() => gradient.addColorStop(1, "nonsense")).toThrow("Invalid colour: nonsense")
})

it("remembers where text would be, but not blanks", () => {
  const ctx = surface()
  ctx.font = "20px sans-serif"
  expect(ctx.measureText("MW").width).toBeCloseTo(33.2)
  ctx.fillText("  ", 0, 0)
  ctx.fillText("a", 1, 2)
  // The blank text adds neither to the count nor to the list of places; the single letter adds one
  // to each.
  expect([ctx.canvas.textDraws, ctx.canvas.unknown.length]).toEqual([1, 1])
})

it("rounds as a browser does when it takes alpha out again", () => {
  const table = unpremultiplyTable()
  // The index is alpha * 256 + premultiplied value. For alpha 2 and value 1, 255 / 2 = 127.5 has
  // to round up to 128.
  expect([table[255 * 256 + 255], table[256], table[2 * 256 + 1]]).toEqual([255, 0, 128])
})

it("tells the centre of a star by the rule", () => {
  // Each corner lies 144 degrees after the one before, so the five sides go around the centre
  // twice: inside by nonzero, outside by even-odd.
  const pts = [0, 2, 4, 3].flatMap((_, i) => {
    const angle = (i * 4 * Math.PI) / 5
    return [Math.sin(angle), -Math.cos(angle)]
  })
  const last = (4 * 4 * Math.PI) / 5
  const star = [{ pts: [...pts, Math.sin(last), -Math.cos(last)], closed: true }]
  expect(pointInPolylines(star, 0, 0, "nonzero")).toBe(true)
  expect(pointInPolylines(star, 0, 0, "evenodd")).toBe(false)
})
