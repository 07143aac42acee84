import {
  applyXmlReplacements,
  type ScannedElement,
  scanElements,
  XlsxRefusalError,
  type XmlReplacement
} from "../../office-files/index.ts"

/** How the styles part writes the names of its elements: "" or a prefix with its colon. */
export interface StylesNaming {
  readonly prefix: string
}

export interface StyleComponent {
  readonly root: ScannedElement
  readonly xml: string
}

/** In which order the format wants the children of an element. */
export const CHILD_ORDERS = {
  styleSheet: [
    "numFmts",
    "fonts",
    "fills",
    "borders",
    "cellStyleXfs",
    "cellXfs",
    "cellStyles",
    "dxfs",
    "tableStyles",
    "colors",
    "extLst"
  ],
  font: [
    "b",
    "i",
    "strike",
    "condense",
    "extend",
    "outline",
    "shadow",
    "u",
    "vertAlign",
    "sz",
    "color",
    "name",
    "family",
    "charset",
    "scheme"
  ],
  border: ["start", "end", "left", "right", "top", "bottom", "diagonal", "vertical", "horizontal"],
  xf: ["alignment", "protection", "extLst"]
} as const satisfies Readonly<Record<string, readonly string[]>>

export function parseStyleComponent(xml: string, expected: string): StyleComponent {
  const [root] = scanElements(xml)
  if (root?.local !== expected) {
    throw new XlsxRefusalError("unsupported_source", `Source style is missing ${expected}.`)
  }
  return { root, xml }
}

const isSelfClosing = (xml: string, { startTagEnd }: ScannedElement): boolean =>
  xml[startTagEnd - 1] === "/"

/** Where the end tag begins; of an element without one, its end. */
export function closeStartOf(xml: string, element: ScannedElement): number {
  return isSelfClosing(xml, element) ? element.end : xml.lastIndexOf("</", element.end - 1)
}

/** An element with one tag becomes one with two. */
export function openSelfClosing(xml: string, element: ScannedElement, inner: string): string {
  const start = xml.slice(element.start, element.startTagEnd - 1).trimEnd()
  return `${start}>${inner}</${element.name}>`
}

/** Puts children in the place of those with their names, or where the order wants them. The empty text removes one. */
export function setStyleComponentChildren(
  { root, xml }: StyleComponent,
  changes: ReadonlyMap<string, string>,
  order: readonly string[]
): string {
  if (isSelfClosing(xml, root)) {
    const inner = order.map((name) => changes.get(name) ?? "").join("")
    return inner === "" ? xml : openSelfClosing(xml, root, inner)
  }
  const known = root.children.filter(({ local }) => order.includes(local))
  const unknown = root.children.find(({ local }) => !order.includes(local))
  const closeStart = closeStartOf(xml, root)
  const bound = unknown?.start ?? closeStart
  const replacements: XmlReplacement[] = []
  const insertions = new Map<number, string>()
  for (const [name, child] of changes) {
    const [existing, ...others] = known.filter(({ local }) => local === name)
    if (others.length > 0) {
      throw new XlsxRefusalError(
        "unsupported_source",
        `Style component contains duplicate ${name} children.`
      )
    }
    if (existing) replacements.push({ start: existing.start, end: existing.end, xml: child })
    else if (child !== "") {
      const place = order.indexOf(name)
      const next = known.find(({ local }) => order.indexOf(local) > place)
      const at = Math.min(next?.start ?? closeStart, bound)
      insertions.set(at, (insertions.get(at) ?? "") + child)
    }
  }
  return applyXmlReplacements(xml, [
    ...replacements,
    ...Array.from(insertions, ([at, inserted]) => ({ start: at, end: at, xml: inserted }))
  ])
}
