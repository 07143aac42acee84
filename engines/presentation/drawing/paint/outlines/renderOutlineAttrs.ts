import type { DashStop } from "../../../reading/paint/SourceLine.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { Paint, Size } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererOutline } from "../../model/RendererPaint.ts"
import { renderPaint } from "../fills/renderPaint.ts"

type StrokeStyle = Omit<RendererOutline, "compound" | "headEnd" | "tailEnd">

/** In pixels. PowerPoint draws the thinnest lines, those with a width of 0 too, as wide as a dot of the screen. */
const HAIRLINE = 1

/** In pixels. Nobody can tell shorter ones from a line, and a long line would have millions. */
const SHORTEST_DASHES = 0.5

/** The length of dashes and of the gaps after them, in widths of the line. */
const dashes: Readonly<Record<string, readonly number[]>> = {
  dot: [1, 3],
  dash: [4, 3],
  lgDash: [8, 3],
  dashDot: [4, 3, 1, 3],
  lgDashDot: [8, 3, 1, 3],
  lgDashDotDot: [8, 3, 1, 3, 1, 3],
  sysDash: [3, 1],
  sysDot: [1, 1],
  sysDashDot: [3, 1, 1, 1],
  sysDashDotDot: [3, 1, 1, 1, 1, 1]
}

/** Strokes a geometry in a box at the origin. */
export function renderOutlineAttrs(outline: StrokeStyle | null | undefined, box: Size): Paint {
  if (!outline?.fill) return { attributes: 'stroke="none"', definitions: [] }
  const paint = renderPaint(outline.fill, "stroke", box)
  const width = outlineWidth(outline)
  const cap = outline.lineCap && outline.lineCap !== "butt" ? outline.lineCap : undefined
  const attributes = [
    paint.attributes,
    `stroke-width="${width}"`,
    dashAttribute(outline, width, cap !== undefined),
    cap && `stroke-linecap="${cap}"`,
    // A line that doesn't tell has round corners.
    outline.lineJoin === "miter"
      ? 'stroke-linejoin="miter" stroke-miterlimit="8"'
      : `stroke-linejoin="${outline.lineJoin ?? "round"}"`
  ]
  return { attributes: attributes.filter(Boolean).join(" "), definitions: paint.definitions }
}

/** In pixels. */
export function outlineWidth({ width }: Pick<RendererOutline, "width">): number {
  return Math.max(HAIRLINE, emuToPixels(width))
}

/** Empty for a solid line. */
export function dashAttribute(
  outline: Pick<StrokeStyle, "customDash" | "dashStyle">,
  width: number,
  hasCap: boolean
): string {
  const lengths = outline.customDash?.length
    ? outline.customDash.flatMap(customLengths)
    : dashes[outline.dashStyle]
  if (!lengths) return ""
  // A cap is a part of its dash here, while SVG adds it to both ends.
  const drawn = lengths.map((length, index) => {
    const capped = hasCap ? length + (index % 2 === 0 ? -1 : 1) : length
    return round(Math.max(0, capped) * width)
  })
  const total = drawn.reduce((sum, length) => sum + length, 0)
  return total >= SHORTEST_DASHES ? `stroke-dasharray="${drawn.join(" ")}"` : ""
}

function customLengths({ dash, space }: DashStop): readonly number[] {
  return [dash / 100_000, space / 100_000]
}
