/*
 * Reads the corners from the first path of a shape's geometry and scales them from the path's own
 * size to the frame; a shape without paths gives an empty route.
 */
import type { ShapeNode, SourceTransform } from "#engines/presentation/index.ts"
import type { Route } from "../../diagram-router/routeGeometry.ts"
import { pointInFrame } from "../places/lineEnds.ts"

/** The corners of a line that a shape draws itself, where it lies on the slide. */
export function edgeRoute(shape: ShapeNode, frame: SourceTransform): Route {
  const geometry = shape.kind === "shape" ? shape.geometry : undefined
  const path = geometry && "paths" in geometry ? geometry.paths[0] : undefined
  if (!path) return []
  // A straight horizontal or vertical line has a path without height or width, which must not be
  // divided by.
  const scale = {
    x: path.width ? frame.width / path.width : 1,
    y: path.height ? frame.height / path.height : 1
  }
  const points = Array.from(path.commands.matchAll(POINT), ([, x, y]) =>
    pointInFrame({ x: Number(x) * scale.x, y: Number(y) * scale.y }, frame)
  )
  return points.filter(
    ({ x, y }, place) => place === 0 || x !== points[place - 1]!.x || y !== points[place - 1]!.y
  )
}

const POINT = /[ML] (\S+) (\S+)/g
