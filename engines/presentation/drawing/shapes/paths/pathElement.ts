import type { GeometryPath } from "../../../reading/geometry/GeometryPath.ts"
import { spliceAttributes } from "../../markup/spliceAttributes.ts"
import { fillModifierMark } from "./fillModifierMark.ts"

/** The commands are in pixels of the box. */
export function pathElement(path: GeometryPath, commands: string, lineEnds = ""): string {
  const ownFill = path.fillModifier ? fillModifierMark(path.fillModifier) : ""
  const attributes = [
    path.filled === false ? ' fill="none"' : ownFill,
    path.stroked === false ? ' stroke="none"' : "",
    lineEnds && ` ${lineEnds}`
  ]
  return `<path${attributes.join("")} d="${commands}"/>`
}

/**
 * The elements of one geometry, filled by the even-odd rule. What begins the markup has no paint of its own
 * yet, so that the shape's can be added.
 */
export function joinPaths(paths: readonly GeometryPath[], elements: readonly string[]): string {
  const [first] = paths
  if (!first) return ""
  const isPlain = first.filled !== false && first.stroked !== false && !first.fillModifier
  if (paths.length === 1 && isPlain) return spliceAttributes(elements[0]!, 'fill-rule="evenodd"')
  return `<g fill-rule="evenodd">${elements.join("")}</g>`
}
