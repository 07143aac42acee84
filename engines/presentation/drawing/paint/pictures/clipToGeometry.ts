import { createId } from "../../markup/createId.ts"
import type { RendererGeometry } from "../../model/RendererSlide.ts"
import { FILL_MODIFIER_MARK } from "../../shapes/paths/fillModifierMark.ts"
import { renderGeometry } from "../../shapes/renderGeometry.ts"

/** Cuts what was drawn in a box at the origin to a geometry of that box. The plain rectangle cuts nothing. */
export function clipToGeometry(
  inner: string,
  geometry: RendererGeometry | undefined,
  width: number,
  height: number,
  definitions: string[]
): string {
  if (!geometry || isPlainRectangle(geometry)) return inner
  const markup = renderGeometry(geometry, width, height)
  const id = createId("geometry")
  definitions.push(`<clipPath id="${id}">${clippingShapes(markup, geometry)}</clipPath>`)
  return `<g clip-path="url(#${id})">${inner}</g>`
}

/** What a picture without a geometry has. */
export const RECTANGLE: RendererGeometry = { type: "preset", preset: "rect", adjustValues: {} }

function isPlainRectangle(geometry: RendererGeometry): boolean {
  return geometry.type === "preset" && geometry.preset === "rect"
}

/** A clip path knows no groups, and takes strokes and paints for areas. */
function clippingShapes(markup: string, geometry: RendererGeometry): string {
  const shapes = markup
    .replace(/^<g[^>]*>/, "")
    .replace(/<\/g>$/, "")
    .replaceAll(/<path fill="none"[^>]*>/g, "")
    .replaceAll(FILL_MODIFIER_MARK, "")
  if (geometry.type !== "custom" && !markup.includes(EVEN_ODD)) return shapes
  return shapes.replaceAll(EVEN_ODD, "").replaceAll("<path", '<path clip-rule="evenodd"')
}

const EVEN_ODD = ' fill-rule="evenodd"'
