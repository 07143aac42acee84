/*
 * Draws a shape's geometry as SVG markup that has no paint of the shape yet. Custom paths are
 * scaled from their own space into the box, and line ends are decided path by path. Presets come
 * from a drawing function or a definition, and get their line ends on the outermost tag.
 */
import type { GeometryPath } from "../../reading/geometry/GeometryPath.ts"
import { spliceAttributes } from "../markup/spliceAttributes.ts"
import type { RendererGeometry } from "../model/RendererSlide.ts"
import { joinPaths, pathElement } from "./paths/pathElement.ts"
import { pathScale, scaleCommands } from "./paths/scalePath.ts"
import type { AdjustValues } from "./presets/evaluateGuides.ts"
import { presetGeometries } from "./presets/presetGeometries.ts"
import { presetShapeSvg } from "./presets/presetShape.ts"

/** The markup of a geometry in its box. Line ends are attributes that refer to their markers. */
export function renderGeometry(
  geometry: RendererGeometry,
  width: number,
  height: number,
  lineEnds = ""
): string {
  if (geometry.type === "custom") {
    return renderCustomGeometry(geometry.paths, width, height, lineEnds)
  }
  const markup = getPresetGeometrySvg(geometry.preset, width, height, geometry.adjustValues)
  // On a group the markers are inherited by the paths inside it.
  return spliceAttributes(markup, lineEnds)
}

/** A name that no preset has is drawn as a rectangle. */
export function getPresetGeometrySvg(
  preset: string,
  width: number,
  height: number,
  adjustValues: AdjustValues
): string {
  // A drawing function goes before the definition of the same name. The last step relies on `rect`
  // being defined, and ignores the adjust values, which were meant for another shape.
  return (
    presetGeometries.get(preset)?.(width, height, adjustValues) ??
    presetShapeSvg(preset, width, height, adjustValues) ??
    presetShapeSvg("rect", width, height, {})!
  )
}

export function renderCustomGeometry(
  paths: readonly GeometryPath[],
  width: number,
  height: number,
  lineEnds: string
): string {
  const elements = paths.map((path) => renderCustomPath(path, width, height, lineEnds))
  // `paths` and `elements` must match in order and number, since the first path decides how they
  // are joined.
  return joinPaths(paths, elements)
}

/** A closed path has no ends. */
export function renderCustomPath(
  path: GeometryPath,
  width: number,
  height: number,
  lineEnds: string
): string {
  const commands = scaleCommands(path.commands, pathScale(path, width, height))
  // Looks at the last command only: a path ending in `Z` gets no markers, and neither does an
  // unstroked one, which has no line to end.
  const hasEnds = path.stroked !== false && !/z$/i.test(commands)
  return pathElement(path, commands, hasEnds ? lineEnds : "")
}
