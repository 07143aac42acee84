import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { MIN_SHAPE_SIZE } from "../gestures/resolveGestureDraft.ts"
import type { InsertRequest } from "../selection/SlideInteraction.ts"

/** Draws a line from where it is pressed to where it is let go. */
export interface LineTool {
  readonly kind: "line"
  /** The name of its geometry, such as "bentConnector3". */
  readonly shape: string
  readonly hasArrow: boolean
}

/** What the next click or drag puts on the slide. */
export type InsertTool = BoxTool | LineTool

export type BoxTool =
  | { readonly kind: "text" }
  | { readonly kind: "shape"; readonly shape: string }
  | { readonly kind: "table"; readonly size: IntentOf<"table.add">["size"] }

type SlideSize = Pick<SlideState, "width" | "height">

// As shares of the slide.
const DEFAULT_TEXT_BOX_WIDTH_RATIO = 0.4
const DEFAULT_TEXT_BOX_HEIGHT_RATIO = 0.1
const DEFAULT_SHAPE_SIZE_RATIO = 0.25
const DEFAULT_TABLE_WIDTH_RATIO = 0.6
const DEFAULT_TABLE_ROW_HEIGHT_RATIO = 0.08

export function boxRequest(tool: BoxTool, bounds: SlideBounds): InsertRequest {
  if (tool.kind === "text") return { kind: "shape.addTextBox", bounds }
  if (tool.kind === "shape") return { kind: "shape.add", bounds, shape: tool.shape }
  return { kind: "table.add", bounds, size: tool.size }
}

export const lineRequest = (
  { shape, hasArrow }: LineTool,
  ends: IntentOf<"connector.add">["ends"],
  connections: IntentOf<"connector.add">["connections"]
): InsertRequest => ({
  kind: "connector.add",
  shape,
  ends,
  connections,
  ...(hasArrow && { arrows: { end: true } })
})

/** As it will run between free ends. One that is glued may leave its shape on another side. */
export function linePath(
  { shape }: Pick<LineTool, "shape">,
  { start, end }: IntentOf<"connector.add">["ends"]
): string {
  const at = (x: number, y: number): string =>
    `${start.x + (end.x - start.x) * x} ${start.y + (end.y - start.y) * y}`
  if (shape === "bentConnector3") {
    return `M${at(0, 0)}L${at(0.5, 0)}L${at(0.5, 1)}L${at(1, 1)}`
  }
  if (shape === "curvedConnector3") {
    const first = `C${at(0.25, 0)} ${at(0.5, 0.25)} ${at(0.5, 0.5)}`
    return `M${at(0, 0)}${first}C${at(0.5, 0.75)} ${at(0.75, 1)} ${at(1, 1)}`
  }
  return `M${at(0, 0)}L${at(1, 1)}`
}

/** Of what a click alone puts there. */
export function defaultInsertSize({ width, height }: SlideSize, tool: BoxTool): SlideSize {
  if (tool.kind === "text") {
    return {
      width: width * DEFAULT_TEXT_BOX_WIDTH_RATIO,
      height: height * DEFAULT_TEXT_BOX_HEIGHT_RATIO
    }
  }
  if (tool.kind === "shape") {
    const side = height * DEFAULT_SHAPE_SIZE_RATIO
    return { width: side, height: side }
  }
  const rows = height * DEFAULT_TABLE_ROW_HEIGHT_RATIO * tool.size.rows
  return { width: width * DEFAULT_TABLE_WIDTH_RATIO, height: Math.min(rows, height) }
}

/** A side that was hardly dragged gets its usual length. Nothing reaches over the far edges. */
export function insertBounds(region: SlideBounds, slide: SlideSize, tool: BoxTool): SlideBounds {
  const usual = defaultInsertSize(slide, tool)
  const width = region.width < MIN_SHAPE_SIZE ? usual.width : region.width
  const height = region.height < MIN_SHAPE_SIZE ? usual.height : region.height
  return {
    x: Math.min(region.x, slide.width - width),
    y: Math.min(region.y, slide.height - height),
    width,
    height
  }
}

/** Between two corners, inside the slide. */
export function regionBetween(
  one: Pick<SlideBounds, "x" | "y">,
  other: Pick<SlideBounds, "x" | "y">,
  { width, height }: SlideSize
): SlideBounds {
  const [left, right] = [one.x, other.x].map((x) => clamp(x, width)).toSorted((a, b) => a - b)
  const [top, bottom] = [one.y, other.y].map((y) => clamp(y, height)).toSorted((a, b) => a - b)
  return { x: left!, y: top!, width: right! - left!, height: bottom! - top! }
}

const clamp = (value: number, most: number): number => Math.min(Math.max(value, 0), most)
