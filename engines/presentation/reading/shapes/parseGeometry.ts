import {
  emuAttr,
  getAttr,
  getChild,
  getChildArray,
  hasChild,
  orderedChildChildren,
  type OrderedXml,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import {
  parseCustomGeometryPaths,
  parseCustomGeometryTextRect
} from "../geometry/parseCustomGeometry.ts"
import type { SourceGeometry } from "./ShapeNode.ts"

/** `properties` is the "spPr" of a drawing, `ordered` the same element's content in order. */
export function parseGeometry(
  properties: XmlNode | undefined,
  ordered: OrderedXml | undefined
): SourceGeometry | undefined {
  const presetGeometry = getChild(properties, "prstGeom")
  if (presetGeometry !== undefined) {
    const preset = getAttr(presetGeometry, "prst")
    if (preset === undefined) return undefined
    const list = getChild(presetGeometry, "avLst")
    // Most shapes keep the values of their preset.
    if (!hasChild(list, "gd")) return { preset }
    const adjustValues = parseAdjustValues(list)
    return Object.keys(adjustValues).length > 0 ? { preset, adjustValues } : { preset }
  }
  const custom = getChild(properties, "custGeom")
  if (custom === undefined) return undefined
  const extent = getChild(getChild(properties, "xfrm"), "ext")
  const width = emuAttr(extent, "cx") ?? 0
  const height = emuAttr(extent, "cy") ?? 0
  return withoutUndefined({
    kind: "custom" as const,
    paths: parseCustomGeometryPaths(
      custom,
      orderedChildChildren(ordered, "custGeom"),
      width,
      height
    ),
    textRect: parseCustomGeometryTextRect(custom, width, height)
  })
}

/** Values by guide name. A guide whose formula is no plain value is left out. */
export function parseAdjustValues(list: XmlNode | undefined): Record<string, number> {
  return Object.fromEntries(
    getChildArray(list, "gd").flatMap((guide) => {
      const name = getAttr(guide, "name")
      const value = /val\s+(-?\d+)/.exec(getAttr(guide, "fmla") ?? "")?.[1]
      return name === undefined || value === undefined ? [] : [[name, Number(value)]]
    })
  )
}
