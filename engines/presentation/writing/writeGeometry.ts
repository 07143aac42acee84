import {
  type EditableElement,
  escapeAttribute,
  insertChildByOrder
} from "../../office-files/index.ts"
import type { SourceTransform } from "../reading/paint/SourceTransform.ts"
import type { PresetGeometry } from "../reading/shapes/ShapeNode.ts"
import { createElement } from "./createElement.ts"
import { IN_SHAPE_PROPERTIES, shapePropertiesOf } from "./shapeProperties.ts"

/** A line with corners, in a space of that size which is stretched over the shape. */
export interface OpenPath {
  readonly width: number
  readonly height: number
  readonly commands: readonly {
    readonly kind: "moveTo" | "lineTo"
    readonly x: number
    readonly y: number
  }[]
}

export function presetGeometryXml({ preset, adjustValues = {} }: PresetGeometry): string {
  const guides = Object.entries(adjustValues)
    .map(([name, value]) => `<a:gd name="${escapeAttribute(name)}" fmla="val ${value}"/>`)
    .join("")
  const list = guides === "" ? "<a:avLst/>" : `<a:avLst>${guides}</a:avLst>`
  return `<a:prstGeom prst="${escapeAttribute(preset)}">${list}</a:prstGeom>`
}

export function openPathsXml(paths: readonly OpenPath[]): string {
  const written = paths.map(({ width, height, commands }) => {
    const lines = commands.map(({ kind, x, y }) => {
      const name = kind === "moveTo" ? "moveTo" : "lnTo"
      return `<a:${name}><a:pt x="${x}" y="${y}"/></a:${name}>`
    })
    return `<a:path w="${width}" h="${height}" fill="none">${lines.join("")}</a:path>`
  })
  return `<a:custGeom><a:avLst/><a:gdLst/><a:ahLst/><a:cxnLst/><a:rect l="l" t="t" r="r" b="b"/><a:pathLst>${written.join("")}</a:pathLst></a:custGeom>`
}

/** In place of the one that the drawing has. */
export function writeGeometry(drawing: EditableElement, xml: string): void {
  const properties = shapePropertiesOf(drawing)
  for (const known of ["custGeom", "prstGeom"]) properties.child(known)?.remove()
  insertChildByOrder(properties, createElement(properties, xml), IN_SHAPE_PROPERTIES)
}

/**
 * Paths of a geometry that name no space of their own count in EMU: a shape that becomes larger would show them
 * as small as before. Those that follow guides grow by themselves.
 */
export function keepPathsInProportion(drawing: EditableElement, next: SourceTransform): void {
  const properties = drawing.child("spPr")
  const extent = properties?.find("xfrm", "ext")
  if (extent?.get("cx") === `${next.width}` && extent.get("cy") === `${next.height}`) return
  for (const path of properties?.find("custGeom", "pathLst")?.childrenNamed("path") ?? []) {
    if (!extent || followsGuides(path)) continue
    for (const [size, side] of [
      ["w", "cx"],
      ["h", "cy"]
    ] as const) {
      const isOpen = !(Number(path.get(size)) > 0)
      if (isOpen && Number(extent.get(side)) > 0) path.set(size, extent.get(side))
    }
  }
}

const followsGuides = (element: EditableElement): boolean =>
  element.elements.some(
    (child) =>
      ["x", "y", "wR", "hR"].some((name) => Number.isNaN(Number(child.get(name) ?? 0))) ||
      followsGuides(child)
  )
