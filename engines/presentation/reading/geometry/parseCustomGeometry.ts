import {
  asEmu,
  childrenInOrder,
  getAttr,
  getChild,
  getChildArray,
  isTrue,
  localName,
  numericAttr,
  orderedChildChildren,
  orderedChildChildrenList,
  type OrderedXml,
  type XmlNode
} from "../../../office-files/index.ts"
import { buildPath } from "./buildPath.ts"
import type { CustomTextRect, GeometryPath } from "./GeometryPath.ts"
import { builtinGuides } from "./guides/builtinGuides.ts"
import { evaluateFormula, resolveOperand, type GuideTable } from "./guides/evaluateFormula.ts"

// `geometry` is a "custGeom", `width` and `height` are the shape's extent in EMU, 0 when it has none.

/** The paths in their own spaces. `ordered` is the geometry's content in order. */
export function parseCustomGeometryPaths(
  geometry: XmlNode,
  ordered: OrderedXml | undefined,
  width: number,
  height: number
): GeometryPath[] {
  const guides = evaluateCustomGuides(geometry, width, height)
  const orderedPaths = orderedChildChildrenList(orderedChildChildren(ordered, "pathLst"), "path")
  return getChildArray(getChild(geometry, "pathLst"), "path").map((path, index) => {
    const size = (name: string, extent: number) => Math.max(0, numericAttr(path, name) ?? extent)
    const fill = getAttr(path, "fill") ?? "norm"
    const tokens: (string | number)[] = [`${size("w", width)}x${size("h", height)}`]
    if (fill !== "norm") tokens.push(fill)
    if (!isTrue(getAttr(path, "stroke") ?? "1")) tokens.push("unstroked")
    for (const { name, node } of childrenInOrder(path, orderedPaths[index]))
      tokens.push(...describeCommand(localName(name), node, guides))
    return buildPath(tokens.join(" "), guides)
  })
}

const POINT_COMMANDS: ReadonlyMap<string, string> = new Map([
  ["moveTo", "M"],
  ["lnTo", "L"],
  ["quadBezTo", "Q"],
  ["cubicBezTo", "C"]
])
const POINT_COUNTS: Readonly<Record<string, number>> = { M: 1, L: 1, Q: 2, C: 3 }

/** A command that lacks points is left out. */
function describeCommand(name: string, node: XmlNode, guides: GuideTable): (string | number)[] {
  const values = (element: XmlNode, names: readonly string[]) =>
    names.map((name) => resolveOperand(getAttr(element, name), guides))
  if (name === "close") return ["Z"]
  if (name === "arcTo") return ["A", ...values(node, ["wR", "hR", "stAng", "swAng"])]
  const command = POINT_COMMANDS.get(name)
  const points = getChildArray(node, "pt")
  if (command === undefined || points.length !== POINT_COUNTS[command]) return []
  return [command, ...points.flatMap((point) => values(point, ["x", "y"]))]
}

/** Nothing for a text that has the whole shape; without a rectangle in the file it has no room at all. */
export function parseCustomGeometryTextRect(
  geometry: XmlNode,
  width: number,
  height: number
): CustomTextRect | undefined {
  if (!(width > 0 && height > 0)) return undefined
  const rectangle = getChild(geometry, "rect")
  const guides = evaluateCustomGuides(geometry, width, height)
  const [left, top, right, bottom] = ["l", "t", "r", "b"].map((side) =>
    asEmu(rectangle === undefined ? 0 : resolveOperand(getAttr(rectangle, side) ?? side, guides))
  ) as [number, number, number, number]
  return left === 0 && top === 0 && right === width && bottom === height
    ? undefined
    : { width, height, left, top, right, bottom }
}

/** Every guide sees those before it. A custom shape's adjust values are formulas like the others. */
function evaluateCustomGuides(geometry: XmlNode, width: number, height: number): GuideTable {
  const guides = builtinGuides(width, height)
  for (const list of ["avLst", "gdLst"])
    for (const guide of getChildArray(getChild(geometry, list), "gd")) {
      const formula = (getAttr(guide, "fmla") ?? "").trim().split(/\s+/)
      guides.set(getAttr(guide, "name") ?? "", evaluateFormula(formula, guides))
    }
  return guides
}
