/*
 * Turns a shape's geometry into the renderer's form, either a named preset or custom paths. Each
 * custom geometry is adapted once and then found again by object identity, so shapes that share a
 * source also share the result, which must not be changed.
 */
import type { CustomGeometry, SourceGeometry } from "../../../reading/shapes/ShapeNode.ts"
import type { RendererCustomGeometry, RendererGeometry } from "../../model/RendererSlide.ts"

/** Without a geometry a shape is its box. */
export function adaptGeometry(geometry: SourceGeometry | undefined): RendererGeometry {
  if (!geometry) return { type: "preset", preset: "rect", adjustValues: {} }
  // A preset has no "paths", which is what tells the two forms apart. Missing adjustValues become
  // an empty object.
  if (!("paths" in geometry))
    return { type: "preset", preset: geometry.preset, adjustValues: geometry.adjustValues ?? {} }
  let adapted = customGeometries.get(geometry)
  if (!adapted) customGeometries.set(geometry, (adapted = adaptCustomGeometry(geometry)))
  return adapted
}

/** All placeholders of a layout's share one. */
const customGeometries = new WeakMap<CustomGeometry, RendererCustomGeometry>()

function adaptCustomGeometry({ paths, textRect }: CustomGeometry): RendererCustomGeometry {
  return { type: "custom", paths: [...paths], ...(textRect && { textRect: { ...textRect } }) }
}
