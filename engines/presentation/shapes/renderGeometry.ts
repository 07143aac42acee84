/*
 * Turns a geometry into SVG markup of a given size. Custom geometries have their path commands
 * scaled to the box and are written by `pathElements`, while presets are looked up by name and
 * drawn at that size. Line ends take two ways: custom paths get them one by one, presets have them
 * spliced into the finished markup.
 */
import type { RendererGeometry } from "../renderer/RendererSlide.ts"
import { spliceAttributes } from "../svg/spliceAttributes.ts"
import type { GeometryPath } from "./GeometryPath.ts"
import { type DrawnPath, pathElement, pathElements } from "./paths/pathElements.ts"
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
  return spliceAttributes(markup, lineEnds)
}

/** A name that no preset has is drawn as a rectangle. */
export function getPresetGeometrySvg(
  preset: string,
  width: number,
  height: number,
  adjustValues: AdjustValues
): string {
  // Each source is asked only when the one before has nothing for the name. The last one gets no
  // adjust values, since those given were meant for another shape.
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
  return pathElements(paths.map((path) => drawnPath(path, width, height, lineEnds)))
}

export function renderCustomPath(
  path: GeometryPath,
  width: number,
  height: number,
  lineEnds: string
): string {
  return pathElement(drawnPath(path, width, height, lineEnds))
}

function drawnPath(path: GeometryPath, width: number, height: number, lineEnds: string): DrawnPath {
  const commands = scaleCommands(path.commands, pathScale(path, width, height))
  // Only the end of the commands counts: "M0 0L9 0L9 9Z" is closed and gets no line ends, while a
  // path that closes one part and then ends in an open one does get them.
  const isOpen = !/z$/i.test(commands)
  return { path, commands, lineEnds: isOpen && path.stroked !== false ? lineEnds : "" }
}
