import type { GeometryPath } from "../../../reading/geometry/GeometryPath.ts"
import { pathTokens } from "./pathTokens.ts"
import { pathScale } from "./scalePath.ts"

const TOLERANCE = 0.5

/** Arcs may reach beyond all of their numbers, so a path with one never counts as staying inside. */
export function customPathsStayInBox(
  paths: readonly GeometryPath[],
  width: number,
  height: number
): boolean {
  return paths.every((path) => {
    const scale = pathScale(path, width, height)
    return pathTokens(path.commands).every((token) => {
      if ("command" in token) return token.command.toUpperCase() !== "A"
      const isX = token.axis === "x"
      const place = token.value * (isX ? scale.x : scale.y)
      return place >= -TOLERANCE && place <= (isX ? width : height) + TOLERANCE
    })
  })
}
