/*
 * Turns the short texts of a preset definition into paths, SVG markup, a text rectangle or
 * connection sites for a box of a given size. Each of these looks up the definition and evaluates
 * its guides afresh for that box and those adjust values, so nothing is kept between calls. An
 * unknown name gives undefined, or an empty list for the sites, and the caller chooses what to do
 * instead.
 */
import { buildPath } from "../../../reading/geometry/buildPath.ts"
import type { GeometryPath } from "../../../reading/geometry/GeometryPath.ts"
import { resolveOperand } from "../../../reading/geometry/guides/evaluateFormula.ts"
import type { PresetGeometry } from "../../../reading/shapes/ShapeNode.ts"
import { joinPaths, pathElement } from "../paths/pathElement.ts"
import { pathScale, scaleCommands } from "../paths/scalePath.ts"
import { type AdjustValues, evaluateGuides } from "./evaluateGuides.ts"
import { definitionOf } from "./PresetDefinition.ts"

/**
 * The meaning depends on who returns it: `presetTextRect` gives positions measured from the box's
 * top left corner, while the insets of `textRectInsets.ts` are distances inward from each side.
 */
export interface Sides {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** The paths of a preset in pixels of its box. */
export function presetShapePaths(
  preset: string,
  width: number,
  height: number,
  adjustValues: AdjustValues
): readonly GeometryPath[] | undefined {
  const definition = definitionOf(preset)
  if (!definition) return undefined
  const guides = evaluateGuides(definition, width, height, adjustValues)
  return definition.path
    .split("|")
    .map((description) => inPixels(buildPath(description, guides), width, height))
}

/** Most paths are in pixels from the start, since their guides are. */
function inPixels(path: GeometryPath, width: number, height: number): GeometryPath {
  if (path.width === undefined) return path
  // The size is dropped along with the scaling, because the commands are in pixels from here on
  // and a size left behind would have them scaled again. A `6x6` path in a box of 120 by 60 grows
  // by 20 and by 10.
  const { width: _width, height: _height, ...rest } = path
  return { ...rest, commands: scaleCommands(path.commands, pathScale(path, width, height)) }
}

/** Paths without a fill are the lines over the others, so they are drawn last. */
export function presetShapeSvg(
  preset: string,
  width: number,
  height: number,
  adjustValues: AdjustValues
): string | undefined {
  const paths = presetShapePaths(preset, width, height, adjustValues)
  if (!paths) return undefined
  // Within both groups the order of the definition is kept.
  const ordered = [
    ...paths.filter((path) => path.filled !== false),
    ...paths.filter((path) => path.filled === false)
  ]
  // Both arguments must come from `ordered`, since `joinPaths` judges by the first path whether a
  // single element can do without a group.
  return joinPaths(
    ordered,
    ordered.map((path) => pathElement(path, path.commands))
  )
}

export function presetTextRect(
  preset: string,
  width: number,
  height: number,
  adjustValues: AdjustValues
): Sides | undefined {
  const definition = definitionOf(preset)
  if (!definition) return undefined
  // Without a rectangle of its own the whole box is used, and no guides need evaluating.
  if (!definition.rect) return { left: 0, top: 0, right: width, bottom: height }
  const guides = evaluateGuides(definition, width, height, adjustValues)
  const [left, top, right, bottom] = definition.rect
    .split(" ")
    .map((side) => resolveOperand(side, guides))
  // Only a side absent from the text falls back to the box; a side of 0 is kept.
  return { left: left ?? 0, top: top ?? 0, right: right ?? width, bottom: bottom ?? height }
}

/** Where lines can be glued to a preset, from the top left corner of its box. Some have no such place. */
export function presetConnectionSites(
  { preset, adjustValues = {} }: PresetGeometry,
  width: number,
  height: number
): readonly { readonly x: number; readonly y: number }[] {
  const definition = definitionOf(preset)
  if (!definition?.sites) return []
  const guides = evaluateGuides(definition, width, height, adjustValues)
  const sites = definition.sites.split(" ").map((operand) => resolveOperand(operand, guides))
  // The flat list holds x and y in turn, so each even place starts a pair: `l vc r vc` in a box of
  // 100 by 50 gives (0, 25) and (100, 25). The order must stay, as files refer to sites by number.
  return sites.flatMap((x, place) => (place % 2 === 0 ? [{ x, y: sites[place + 1]! }] : []))
}
