import { EditableElement, type PartPath, readPartXml } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"

/**
 * How the deck's theme has new shapes, text boxes or lines begin, over what is usual: both as XML with the prefix
 * `a`, and without what hangs on the theme's own part.
 */
export function readObjectDefaults(
  source: PptxSourceModel,
  partPath: PartPath,
  local: "spDef" | "txDef" | "lnDef",
  usual: string
): EditableElement {
  const [definition] = EditableElement.parse(usual)
  const written = readTheme(source, partPath)?.find("objectDefaults", local)
  if (!written) return definition!
  const prefix = written.name.slice(0, -local.length)
  removeForeign(written, prefix)
  const xml = written.toString().replaceAll(new RegExp(`(</?)${prefix}(?=\\w)`, "g"), "$1a:")
  const [own] = EditableElement.parse(xml)
  for (const part of definition!.elements) {
    const chosen = own!.child(part.local)
    if (!chosen) own!.insert(part)
    else if (part.local !== "style") complete(chosen, part)
  }
  return own!
}

function readTheme(
  { slides, slideLayouts, slideMasters, packageGraph }: PptxSourceModel,
  partPath: PartPath
): EditableElement | undefined {
  const layoutPath = findByPartPath(slides, partPath)?.layoutPartPath ?? partPath
  const masterPath = findByPartPath(slideLayouts, layoutPath)?.masterPartPath ?? partPath
  const themePath = findByPartPath(slideMasters, masterPath)?.themePartPath
  return themePath === undefined ? undefined : readPartXml(packageGraph, themePath)
}

/** A new shape has a place and a geometry of its own; pictures and links are relationships of the theme. */
const FOREIGN: ReadonlySet<string> = new Set([
  "xfrm",
  "custGeom",
  "prstGeom",
  "blipFill",
  "buBlip",
  "hlinkClick",
  "hlinkMouseOver",
  "extLst"
])

function removeForeign(element: EditableElement, prefix: string): void {
  for (const child of element.elements) {
    if (FOREIGN.has(child.local) || child.name !== prefix + child.local) child.remove()
    else removeForeign(child, prefix)
  }
}

/** Puts in what the theme leaves open. */
function complete(own: EditableElement, usual: EditableElement): void {
  for (const name of usual.attributeNames) {
    if (own.get(name) === undefined) own.set(name, usual.get(name))
  }
  for (const child of usual.elements) {
    const known = own.child(child.local)
    if (known) complete(known, child)
    else if (own.elements.length === 0 || child.local === "defPPr") own.insert(child)
  }
}
