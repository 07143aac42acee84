import type { Point } from "../../../reading/geometry/ellipsePoint.ts"
import type { RendererGeometry } from "../../model/RendererSlide.ts"
import type { CubicCurve } from "../../shapes/paths/paramAtDistanceFromEnd.ts"
import { pathTokens } from "../../shapes/paths/pathTokens.ts"
import { presetShapePaths } from "../../shapes/presets/presetShape.ts"

const straightLines: ReadonlySet<string> = new Set(["line", "straightConnector1"])
const openPresets =
  /^(?:line|lineInv|straightConnector1|(?:bent|curved)Connector\d|arc|(?:left|right)(?:Brace|Bracket)|(?:brace|bracket)Pair)$/

/** One segment from the top left corner of the box to the bottom right one. */
export function isStraightLine(geometry: RendererGeometry): boolean {
  return geometry.type === "preset" && straightLines.has(geometry.preset)
}

/** Only what begins and ends somewhere has line ends. */
export function hasOpenOutline(geometry: RendererGeometry): boolean {
  return geometry.type === "custom" || openPresets.test(geometry.preset)
}

/**
 * The way of a bent or curved connector from its start to its end; undefined for any other geometry. A straight
 * piece is a curve, too.
 */
export function connectorCurves(
  geometry: RendererGeometry,
  width: number,
  height: number
): readonly CubicCurve[] | undefined {
  if (geometry.type !== "preset" || !/^(?:bent|curved)Connector/.test(geometry.preset)) {
    return undefined
  }
  const [path] = presetShapePaths(geometry.preset, width, height, geometry.adjustValues) ?? []
  if (!path) return undefined
  const points = pointsOf(path.commands)
  const isCurved = path.commands.includes("C")
  const curves: CubicCurve[] = []
  for (let i = 1; i < points.length; i += isCurved ? 3 : 1) {
    const from = points[i - 1]!
    curves.push(
      isCurved
        ? { from, control1: points[i]!, control2: points[i + 1]!, to: points[i + 2]! }
        : straightCurve(from, points[i]!)
    )
  }
  return curves
}

function straightCurve(from: Point, to: Point): CubicCurve {
  const along = (share: number) => ({
    x: from.x + (to.x - from.x) * share,
    y: from.y + (to.y - from.y) * share
  })
  return { from, control1: along(1 / 3), control2: along(2 / 3), to }
}

function pointsOf(commands: string): readonly Point[] {
  const numbers = pathTokens(commands).flatMap((token) => ("value" in token ? [token.value] : []))
  return Array.from({ length: numbers.length / 2 }, (_, i) => ({
    x: numbers[2 * i]!,
    y: numbers[2 * i + 1]!
  }))
}
