import type { Point } from "../../../reading/geometry/ellipsePoint.ts"
import { createId } from "../../markup/createId.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import { round } from "../../markup/round.ts"
import type { RendererColor, RendererOutline } from "../../model/RendererPaint.ts"
import { buildMarker, type LineHead } from "./buildMarker.ts"
import { outlineWidth } from "./renderOutlineAttrs.ts"

/** How the heads of a line are drawn, and by how much the line has to be shortened under them. */
export interface MarkerResult {
  readonly definitions: readonly string[]
  /** Empty without heads. */
  readonly attributes: string
  readonly startInset: number
  readonly endInset: number
}

/** How a head lies at its end of the line. */
export interface HeadPlacement {
  /** In degrees, or "auto" along the line. */
  readonly orient: number | "auto"
  /** Where the shortened line ends, seen from the tip. */
  readonly offset: Point
}

export interface HeadPlacements {
  readonly start?: HeadPlacement
  readonly end?: HeadPlacement
}

/** Finds the attributes that refer to markers. */
export const MARKER_ATTRS = / marker-(?:start|end)="[^"]*"/g

/**
 * Without placements a head stands at the end of its line: beyond it, when the line is shortened, and
 * otherwise so far ahead that the line's blunt end doesn't show beside the tip.
 */
export function renderMarkers(
  outline: RendererOutline | null | undefined,
  isShortened: boolean,
  placements: HeadPlacements = {}
): MarkerResult {
  const definitions: string[] = []
  const attributes: string[] = []
  const insets = { start: 0, end: 0 }
  for (const side of ["start", "end"] as const) {
    if (!outline?.fill) break
    const width = outlineWidth(outline)
    const head = buildMarker(side === "start" ? outline.headEnd : outline.tailEnd, width)
    if (!head) continue
    const id = createId("marker")
    const back = isShortened ? head.inset : head.cover
    const placement = placements[side] ?? {
      orient: "auto",
      offset: { x: side === "start" ? back : -back, y: 0 }
    }
    definitions.push(writeMarker(id, head, side, placement, headColor(outline.fill, side)))
    attributes.push(`marker-${side}="url(#${id})"`)
    insets[side] = head.inset
  }
  return {
    definitions,
    attributes: attributes.join(" "),
    startInset: insets.start,
    endInset: insets.end
  }
}

function writeMarker(
  id: string,
  head: LineHead,
  side: "start" | "end",
  { orient, offset }: HeadPlacement,
  { hex, alpha }: RendererColor
): string {
  const paint = `fill="${hex}" stroke="${hex}"${opacityAttribute("opacity", alpha)}`
  // A line leaves its start, so the head there points against it.
  const turn = side === "start" ? ' transform="rotate(180)"' : ""
  return (
    `<marker id="${id}" markerUnits="userSpaceOnUse" orient="${orient}" overflow="visible" ` +
    `refX="${round(offset.x)}" refY="${round(offset.y)}"><g ${paint}${turn}>${head.markup}</g></marker>`
  )
}

/** A head has one colour, that of the line's end. */
function headColor(
  fill: NonNullable<RendererOutline["fill"]>,
  side: "start" | "end"
): RendererColor {
  if (fill.type === "solid") return fill.color
  if (fill.type === "pattern") return fill.foregroundColor
  return fill.stops.at(side === "start" ? 0 : -1)?.color ?? { hex: "#000000", alpha: 0 }
}
