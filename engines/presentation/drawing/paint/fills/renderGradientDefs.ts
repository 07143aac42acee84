import { createId } from "../../markup/createId.ts"
import { opacityAttribute } from "../../markup/opacityAttribute.ts"
import type { Size } from "../../markup/RenderResult.ts"
import { round } from "../../markup/round.ts"
import type { RendererGradientFill, RendererGradientStop } from "../../model/RendererPaint.ts"
import { gradientVector } from "./gradientVector.ts"

export interface GradientDefinition {
  readonly definition: string
  /** What "fill" or "stroke" is set to. */
  readonly reference: string
}

/** A gradient runs through the whole box, whichever part of it is painted. */
export function renderGradientDefs(fill: RendererGradientFill, box: Size): GradientDefinition {
  const id = createId("gradient")
  const stops = fill.stops.map(writeStop).join("")
  const definition =
    fill.gradientType === "linear"
      ? `<linearGradient id="${id}" ${gradientVector(box, fill.angle)}>${stops}</linearGradient>`
      : `<radialGradient id="${id}" ${radialVector(fill, box)}>${stops}</radialGradient>`
  return { definition, reference: `url(#${id})` }
}

export function writeStop({ position, color }: RendererGradientStop): string {
  const offset = Math.max(0, Math.min(1, position))
  return `<stop offset="${offset}" stop-color="${color.hex}"${opacityAttribute("stop-opacity", color.alpha)}/>`
}

/**
 * It begins at its centre and ends on the circle around the box, so that all corners have its last colour. One
 * that begins at an edge or a corner goes on behind that edge, as far again.
 */
function radialVector(
  { centerX = 0.5, centerY = 0.5 }: RendererGradientFill,
  { width, height }: Size
): string {
  const across = circleAlong(centerX, width)
  const down = circleAlong(centerY, height)
  const isInside = across.isInside && down.isInside
  const focus = { x: centerX * width, y: centerY * height }
  // No circle of SVG holds a beginning outside it.
  const circle = isInside ? { x: across.middle, y: down.middle } : focus
  const radius = isInside
    ? Math.hypot(across.reach, down.reach)
    : Math.hypot(farther(focus.x, width), farther(focus.y, height))
  return [
    'gradientUnits="userSpaceOnUse"',
    `cx="${round(circle.x)}" cy="${round(circle.y)}" r="${round(radius)}"`,
    `fx="${round(focus.x)}" fy="${round(focus.y)}"`
  ].join(" ")
}

function circleAlong(center: number, length: number) {
  const isAtEdge = center === 0 || center === 1
  return {
    isInside: center >= 0 && center <= 1,
    middle: isAtEdge ? center * length : length / 2,
    reach: isAtEdge ? length : length / 2
  }
}

function farther(place: number, length: number): number {
  return Math.max(Math.abs(place), Math.abs(length - place))
}
