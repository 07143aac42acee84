import {
  decodeXml,
  EditableElement,
  escapeAttribute,
  escapeText,
  isStrictPackage,
  type OrderedXml,
  type PackageGraph,
  parseXmlTrees,
  partBytesAt,
  type PartPath,
  XmlError
} from "../../../office-files/index.ts"

/**
 * An element apart from the part that it was written for: names say which namespace they are from, whatever its
 * author called that. It belongs to who has read it, who may change it.
 */
export interface PortableElement {
  /** Such as "a:off". */
  readonly name: string
  /** By names such as "x" and "r:embed". */
  readonly attributes: Map<string, string>
  children: PortableElement[]
  /** Only of elements without children. */
  text: string
}

/** Of one of the two ways to write something: who doesn't know that namespace takes the other way. */
const requiredPrefix = (value: string, { prefixes }: Scope): string =>
  PREFIXES.get(prefixes.get(value) ?? "") ?? "?"

const MICROSOFT = "http://schemas.microsoft.com/office"
const OPEN = "http://schemas.openxmlformats.org"
const STRICT = "http://purl.oclc.org/ooxml"

/** By the prefix that they have here; strict files have other addresses for some. */
const NAMESPACES: Readonly<Record<string, readonly [usual: string, strict?: string]>> = {
  p: [`${OPEN}/presentationml/2006/main`, `${STRICT}/presentationml/main`],
  a: [`${OPEN}/drawingml/2006/main`, `${STRICT}/drawingml/main`],
  r: [`${OPEN}/officeDocument/2006/relationships`, `${STRICT}/officeDocument/relationships`],
  mc: [`${OPEN}/markup-compatibility/2006`],
  asvg: [`${MICROSOFT}/drawing/2016/SVG/main`],
  adec: [`${MICROSOFT}/drawing/2017/decorative`],
  ahyp: [`${MICROSOFT}/drawing/2018/hyperlinkcolor`],
  p14: [`${MICROSOFT}/powerpoint/2010/main`],
  p15: [`${MICROSOFT}/powerpoint/2012/main`],
  p159: [`${MICROSOFT}/powerpoint/2015/09/main`]
}
const PREFIXES: ReadonlyMap<string, string> = new Map(
  Object.entries(NAMESPACES).flatMap(([prefix, addresses]) =>
    addresses.map((address) => [address!, prefix] as const)
  )
)

/** A slide with a thousand shapes has some 50,000 elements. */
const MAX_ELEMENTS = 200_000
const MAX_DEPTH = 120
/** What a reader would copy that gives each element all names that hold in it. */
const MAX_NAMESPACE_COPIES = 1_000_000

interface Scope {
  readonly prefixes: ReadonlyMap<string, string>
  readonly declarations: number
  readonly depth: number
}

/** Reads XML that anybody may have written, and throws for what would keep a reader busy. */
export function parsePortable(xml: string): PortableElement {
  const { ordered } = parseXmlTrees(xml, { maxElements: MAX_ELEMENTS })
  let copies = 0
  const read = (content: OrderedXml, outer: Scope): PortableElement[] =>
    content.flatMap((entry) => {
      const name = Object.keys(entry).find((key) => key !== ":@" && key !== "#text")
      if (name === undefined) return []
      const written = Object.entries(entry[":@"] ?? {}).map(
        ([key, value]) => [key.slice("@_".length), value] as const
      )
      const declared = written.filter(([key]) => key === "xmlns" || key.startsWith("xmlns:"))
      const scope = declare(outer, declared)
      if (declared.length > 0) copies += scope.declarations
      if (scope.depth > MAX_DEPTH || copies > MAX_NAMESPACE_COPIES) {
        throw new XmlError("XML is nested too deeply")
      }
      const inside = entry[name] as OrderedXml
      const children = read(inside, scope)
      return {
        name: canonicalName(name, scope, scope.prefixes.get("") ?? ""),
        attributes: new Map(
          written
            .filter((attribute) => !declared.includes(attribute))
            .map(([key, value]) => [
              canonicalName(key, scope, null),
              key === "Requires" ? requiredPrefix(value, scope) : value
            ])
        ),
        children,
        text: children.length > 0 ? "" : inside.map((piece) => piece["#text"] ?? "").join("")
      }
    })
  const [root, ...others] = read(ordered, { prefixes: new Map(), declarations: 0, depth: 0 })
  if (!root || others.length > 0) throw new XmlError("XML has one root")
  return root
}

/** Undefined for what is no XML, or too much of it. */
export function tryParsePortable(xml: string): PortableElement | undefined {
  try {
    return parsePortable(xml)
  } catch (error) {
    if (error instanceof XmlError) return undefined
    throw error
  }
}

function declare(
  { prefixes, declarations, depth }: Scope,
  declared: readonly (readonly [string, string])[]
): Scope {
  if (declared.length === 0) return { prefixes, declarations, depth: depth + 1 }
  const own = declared.map(([key, namespace]) => [key.slice("xmlns:".length), namespace] as const)
  return {
    prefixes: new Map([...prefixes, ...own]),
    declarations: declarations + declared.length,
    depth: depth + 1
  }
}

/** What nobody knows here is from "?". */
function canonicalName(name: string, { prefixes }: Scope, unprefixed: string | null): string {
  const colon = name.indexOf(":")
  if (colon === -1 && unprefixed === null) return name
  const prefix = colon === -1 ? "" : name.slice(0, colon)
  const namespace = colon === -1 ? unprefixed! : (prefixes.get(prefix) ?? prefix)
  return `${PREFIXES.get(namespace) ?? "?"}:${name.slice(colon + 1)}`
}

/** As XML that stands on its own. */
export function writePortable(root: PortableElement, { isStrict = false } = {}): string {
  const prefixes = new Set<string>()
  const pieces: string[] = []
  const write = ({ name, attributes, children, text }: PortableElement): void => {
    prefixes.add(name.slice(0, name.indexOf(":")))
    pieces.push(`<${name}`)
    for (const [key, value] of attributes) {
      if (key.includes(":")) prefixes.add(key.slice(0, key.indexOf(":")))
      if (key === "Requires") prefixes.add(value)
      pieces.push(` ${key}="${escapeAttribute(value)}"`)
    }
    if (children.length === 0 && text === "") {
      pieces.push("/>")
      return
    }
    pieces.push(">")
    if (children.length === 0) pieces.push(escapeText(text))
    for (const child of children) write(child)
    pieces.push(`</${name}>`)
  }
  write(root)
  const declarations = Array.from(prefixes, (prefix) => {
    const [usual, strict = usual] = NAMESPACES[prefix]!
    return ` xmlns:${prefix}="${isStrict ? strict : usual}"`
  })
  return pieces[0] + declarations.join("") + pieces.slice(1).join("")
}

export function readPortablePart(
  graph: PackageGraph,
  partPath: PartPath
): PortableElement | undefined {
  const bytes = partBytesAt(graph, partPath)
  return bytes && parsePortable(decodeXml(bytes))
}

/** For a part of a package that has room for it there. */
export function editableOf(
  portable: PortableElement,
  parent: EditableElement,
  graph: PackageGraph
): EditableElement {
  const isStrict = isStrictPackage(graph)
  for (const { name, attributes } of withDescendants(portable)) {
    if (name === "a:graphicData") attributes.set("uri", TABLE[isStrict ? "strict" : "usual"])
  }
  const element = EditableElement.parse(writePortable(portable, { isStrict }))[0]!
  for (const declaration of element.attributeNames.filter((name) => name.startsWith("xmlns:"))) {
    const isKnown =
      parent.namespaceOf(declaration.slice("xmlns:".length)) === element.get(declaration)
    if (isKnown) element.set(declaration, undefined)
  }
  return element
}

const TABLE = { usual: `${OPEN}/drawingml/2006/table`, strict: `${STRICT}/drawingml/table` }

export const childOf = (
  element: PortableElement | undefined,
  name: string
): PortableElement | undefined => element?.children.find((child) => child.name === name)

/** The element and all that is in it, each before what it holds. */
export const withDescendants = (element: PortableElement): readonly PortableElement[] => [
  element,
  ...element.children.flatMap(withDescendants)
]
