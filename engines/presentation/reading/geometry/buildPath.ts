/*
 * Reads a space-separated description token by token and turns it into SVG path data plus the
 * path's size and paint flags. One cursor, `next`, is shared by the loop and `operand`, so each
 * command takes exactly the tokens that belong to it. The current point moves along with the
 * commands, because an arc gives only radii and angles and needs to know where it starts.
 */
import { arcTo } from "./arcTo.ts"
import type { Point } from "./ellipsePoint.ts"
import type { FillModifier, GeometryPath } from "./GeometryPath.ts"
import { type GuideTable, resolveOperand } from "./guides/evaluateFormula.ts"

/** How many points follow a command. */
const pointsOf: Readonly<Record<string, number>> = { M: 1, L: 1, Q: 2, C: 3, Z: 0 }

/**
 * Typed as plain strings so that `includes` takes any token, while `satisfies` still checks each
 * entry against `FillModifier`.
 */
const fillModifiers: readonly string[] = [
  "lighten",
  "lightenLess",
  "darken",
  "darkenLess"
] satisfies readonly FillModifier[]

/**
 * Builds a path from its description, as `PresetDefinition` explains it, in the path's own space. Names that
 * are no guides count as 0, and what is no command is passed over.
 */
export function buildPath(description: string, guides: GuideTable): GeometryPath {
  const tokens = description.split(" ")
  const commands: (string | number)[] = []
  const properties: string[] = []
  let at: Point = { x: 0, y: 0 }
  let figureStart = at
  let next = 0
  const operand = (): number => resolveOperand(tokens[next++], guides)
  while (next < tokens.length) {
    const token = tokens[next++]!
    const points = pointsOf[token]
    if (token === "A") {
      // Arguments run from left to right, so this reads the radii, the start angle and the sweep
      // in that order. A sweep of 0 yields no commands, and pushing that empty text would leave a
      // double space.
      const arc = arcTo(at, operand(), operand(), operand(), operand())
      if (arc.commands !== "") commands.push(arc.commands)
      at = arc.end
    } else if (points === undefined) {
      properties.push(token)
    } else {
      commands.push(token)
      for (let i = 0; i < points; i++) {
        // After a curve this is its last point, the earlier ones being control points.
        at = { x: operand(), y: operand() }
        commands.push(at.x, at.y)
      }
      if (token === "M") figureStart = at
      // Closing goes back to where the figure began, so an arc right after it starts there.
      if (token === "Z") at = figureStart
    }
  }
  return { commands: commands.join(" "), ...readProperties(properties) }
}

function readProperties(properties: readonly string[]): Omit<GeometryPath, "commands"> {
  // "20x30" becomes width 20 and height 30.
  const size = properties.find((property) => /^\d/.test(property))?.split("x")
  const fillModifier = properties.find((property) => fillModifiers.includes(property))
  return {
    ...(size && { width: Number(size[0]), height: Number(size[1]) }),
    ...(properties.includes("none") && { filled: false }),
    ...(properties.includes("unstroked") && { stroked: false }),
    ...(fillModifier && { fillModifier: fillModifier as FillModifier })
  }
}
