/*
 * Turns routed edges into two strings of SVG, one for lines and one for labels. For each route,
 * writeEdgePath shortens the path by the room of its signs and returns the tips, at which the
 * signs are then rendered. The finished path and signs go into both the underlay and the visible
 * stroke. Routes and drawings are matched by index, so each route needs its drawing at the same
 * place.
 */
import type { EdgeRoute } from "../graph/Graph.ts"
import { plainStyle, type ShapeStyle } from "../source/readShapeStyle.ts"
import { arrowLength, renderEdgeMarker } from "../svg/renderEdgeMarker.ts"
import { renderEdgeUnderlay, underlayWidth } from "../svg/renderEdgeUnderlay.ts"
import { renderPlateLabel } from "../svg/renderPlateLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import { renderEndLabel } from "./renderEndLabel.ts"
import { writeEdgePath, type EdgeEnd } from "./writeEdgePath.ts"

/** A sign at the end of an edge. */
export interface EdgeSign {
  /** How far the line stays away from the tip. */
  readonly room: number
  /** How far the sign reaches back, where the line goes into it. */
  readonly length?: number
  /**
   * The end it gets is the tip itself, not the place where the shortened line stops.
   */
  readonly render: (end: EdgeEnd, color: string) => string
}

export interface EdgeDrawing {
  readonly line: "normal" | "thick" | "dotted" | "invisible"
  readonly start?: EdgeSign | undefined
  readonly end?: EdgeSign | undefined
  readonly label?: MeasuredLabel | undefined
  /** Short texts beside the ends, such as "1..n". */
  readonly startText?: MeasuredLabel | undefined
  readonly endText?: MeasuredLabel | undefined
  readonly style?: ShapeStyle
}

const rooms: Readonly<Record<string, number>> = {
  arrow_point: arrowLength * 0.8,
  arrow_circle: 7.5,
  arrow_cross: 4
}

/** One of the signs that all diagrams share. */
export const edgeSign = (kind: string): EdgeSign | undefined =>
  kind in rooms
    ? {
        room: rooms[kind]!,
        render: ({ x, y, directionX, directionY }, color) =>
          renderEdgeMarker(kind, x, y, directionX, directionY, color)
      }
    : undefined

/**
 * Each look follows directly on a tag's name, hence the leading blank. An empty one inherits the
 * width of the group around all lines.
 */
export const lineLooks = {
  normal: "",
  thick: ' stroke-width="2.5"',
  dotted: ' stroke-dasharray="3 4"',
  invisible: ""
}

const color = "var(--_l)"

/** Draws edges over the ground that they keep free, and their labels over all of them. */
export function renderEdges(
  routes: readonly EdgeRoute[],
  drawings: readonly EdgeDrawing[]
): { readonly lines: string; readonly labels: string } {
  // Collected apart because SVG paints in document order: mixed together, the ground of a later
  // edge would cover the lines of earlier ones.
  let under = ""
  let over = ""
  let labels = ""
  for (const [index, route] of routes.entries()) {
    const { line, start, end, label, startText, endText, style = plainStyle } = drawings[index]!
    // Skips the texts too, not just the line.
    if (line === "invisible") continue
    const ends = writeEdgePath(route, start?.room, end?.room)
    const own = style.stroke ?? color
    const markers = (start?.render(ends.start, own) ?? "") + (end?.render(ends.end, own) ?? "")
    under += renderEdgeUnderlay(ends.path, markers, style.shape, line === "thick")
    over += `<g${lineLooks[line]}${style.shape}><path d="${ends.path}"/></g>`
    // The signs get a group without the look of the line, or a dotted edge would have dashed
    // arrowheads.
    over += markers && `<g${style.shape}>${markers}</g>`
    const { path } = ends
    if (startText) labels += renderEndLabel(startText, ends.start, lengthOf(start), path)
    if (endText) labels += renderEndLabel(endText, ends.end, lengthOf(end), path)
    if (label && route.label) {
      const fill = style.color ? ` fill="${style.color}"` : ""
      labels += renderPlateLabel(label, route.label.x, route.label.y, `${fill}${style.text}`)
    }
  }
  return {
    lines: group(1.25 + underlayWidth, "var(--_g)", under) + group(1.25, color, over),
    labels
  }
}

/**
 * Signs without a length count with their room: arrow_circle gives 7.5, no sign gives 0.
 */
const lengthOf = (sign: EdgeSign | undefined): number => sign?.length ?? sign?.room ?? 0

const group = (width: number, stroke: string, content: string): string =>
  content && `<g fill="none" stroke="${stroke}" stroke-width="${width}">${content}</g>`
