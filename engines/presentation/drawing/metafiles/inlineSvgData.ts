import { escapeXml } from "../../../metafile/index.ts"
import { base64ToUint8Array } from "../../base/base64.ts"
import { namespaceSvgIds } from "./namespaceSvgIds.ts"

/** What a caller may set on the root of an inlined picture. */
const INLINE_SVG_ATTRIBUTES: ReadonlySet<string> = new Set([
  "x",
  "y",
  "width",
  "height",
  "preserveAspectRatio",
  "opacity",
  "filter"
])

/** A declaration, comments and blanks may stand before the root. */
const prolog = /^\uFEFF?(?:\s+|<\?[^>]*\?>|<!--[\s\S]*?-->)*/
const root = /^<svg(?=[\s/>])((?:[^>"']|"[^"]*"|'[^']*')*?)(\/?)>/
const placement = /\s(?:x|y|width|height|preserveAspectRatio)="[^"]*"/g

/** An SVG document as a part of a slide. Only for documents that our own converter made: nothing is left out. */
export function inlineSvgData(
  imageData: string,
  attributes: Readonly<Record<string, string | number>>,
  idNamespace = ""
): string {
  const text = new TextDecoder().decode(base64ToUint8Array(imageData)).replace(prolog, "")
  const svg = namespaceSvgIds(text, idNamespace)
  const opening = root.exec(svg)
  if (!opening) throw new Error("Converted metafile SVG root is invalid.")
  const [tag, own = "", selfClosing] = opening
  const added = Object.entries(attributes).map(([name, value]) => {
    if (!INLINE_SVG_ATTRIBUTES.has(name)) {
      throw new Error(`Unsupported inline SVG attribute '${name}'.`)
    }
    return ` ${name}="${escapeXml(String(value))}"`
  })
  const start = `<svg${own.replaceAll(placement, "")}${added.join("")}>`
  return selfClosing ? `${start}</svg>` : start + svg.slice(tag.length)
}
