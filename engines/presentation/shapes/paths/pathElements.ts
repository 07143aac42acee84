/*
 * Writes scaled paths as SVG path elements, either one alone or several in a group that holds the
 * fill rule for all of them.
 */
import type { GeometryPath } from "../GeometryPath.ts"
import { fillModifierMark } from "./fillModifierMark.ts"

export interface DrawnPath {
  readonly path: GeometryPath
  /** In pixels of the box. */
  readonly commands: string
  readonly lineEnds?: string
}

/** The paths of one geometry, filled by the even-odd rule. */
export function pathElements(paths: readonly DrawnPath[]): string {
  const [first] = paths
  if (!first) return ""
  // A lone path that refuses its fill or stroke still gets the group, so its "none" stays on an
  // inner element.
  if (paths.length === 1 && first.path.filled !== false && first.path.stroked !== false) {
    return pathElement(first, ' fill-rule="evenodd"')
  }
  return `<g fill-rule="evenodd">${paths.map((path) => pathElement(path)).join("")}</g>`
}

export function pathElement({ path, commands, lineEnds }: DrawnPath, fillRule = ""): string {
  // Only an explicit false writes "none"; an undefined flag writes nothing, and the path inherits.
  const attributes = [
    fillRule,
    path.filled === false ? ' fill="none"' : "",
    path.fillModifier ? fillModifierMark(path.fillModifier) : "",
    path.stroked === false ? ' stroke="none"' : "",
    lineEnds ? ` ${lineEnds}` : ""
  ]
  return `<path${attributes.join("")} d="${commands}"/>`
}
