/*
 * Turns a source geometry into the renderer's form, either a named preset or custom paths.
 */
import type { SourceGeometry } from "../../source/ShapeNode.ts"
import type { RendererGeometry } from "../RendererSlide.ts"

/** Without a geometry a shape is its box. */
export function adaptGeometry(geometry: SourceGeometry | undefined): RendererGeometry {
  if (!geometry) return { type: "preset", preset: "rect", adjustValues: {} }
  if (!("paths" in geometry))
    return { type: "preset", preset: geometry.preset, adjustValues: geometry.adjustValues ?? {} }
  // The path list and text rectangle are copied one level deep; the paths themselves stay shared
  // with the source.
  const { paths, textRect } = geometry
  return { type: "custom", paths: [...paths], ...(textRect && { textRect: { ...textRect } }) }
}
