import type { RendererGradientFill, RendererGradientStop } from "../../renderer/RendererPaint.ts"
import { createId } from "../createId.ts"
import { opacityAttribute } from "../opacityAttribute.ts"
import type { Size } from "../RenderResult.ts"
import { round } from "../round.ts"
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

/** From the centre to the corner that lies farthest from it. */
function radialVector(
  { centerX = 0.5, centerY = 0.5 }: RendererGradientFill,
  { width, height }: Size
): string {
  const x = centerX * width
  const y = centerY * height
  const radius = Math.hypot(Math.max(x, width - x), Math.max(y, height - y))
  return `gradientUnits="userSpaceOnUse" cx="${round(x)}" cy="${round(y)}" r="${round(radius)}"`
}
