import { forEachChild, isElement, localName, textOf } from "./readXml.ts"
import type { XmlElement, XmlNode } from "./XmlElement.ts"

/** An element with all that is in it, apart from what it was read from. */
export interface RawXmlNode {
  /** As written, such as "a:outerShdw". */
  readonly name: string
  /** By name as written, without the "@_" of `XmlElement`. */
  readonly attributes?: Readonly<Record<string, string>>
  readonly children?: readonly RawXmlNode[]
  /** Never empty. */
  readonly text?: string
}

export function rawNodeOf(name: string, node: XmlNode): RawXmlNode {
  if (!isElement(node) || localName(name) !== "AlternateContent") return convert(name, node)
  // These lie inside each other, and every drawing out of one keeps it whole.
  let raw = alternateContents.get(node)
  if (!raw) alternateContents.set(node, (raw = convert(name, node)))
  return raw
}

const alternateContents = new WeakMap<XmlElement, RawXmlNode>()

function convert(name: string, node: XmlNode): RawXmlNode {
  const text = textOf(node)
  const attributes = isElement(node)
    ? Object.entries(node).flatMap(([key, value]) =>
        key.startsWith("@_") ? [[key.slice(2), value as string] as const] : []
      )
    : []
  const children: RawXmlNode[] = []
  forEachChild(node, (childName, child) => children.push(rawNodeOf(childName, child)))
  return {
    name,
    ...(attributes.length > 0 ? { attributes: Object.fromEntries(attributes) } : {}),
    ...(children.length > 0 ? { children } : {}),
    ...(text === "" ? {} : { text })
  }
}

/** The element as its readers take it. */
export function xmlNodeOf({ attributes = {}, children = [], text }: RawXmlNode): XmlNode {
  // A name like any other may be "__proto__".
  const element = Object.create(null) as Record<string, string | XmlNode[]>
  for (const [name, value] of Object.entries(attributes)) element[`@_${name}`] = value
  for (const child of children) {
    const siblings = (element[child.name] ??= []) as XmlNode[]
    siblings.push(xmlNodeOf(child))
  }
  if (text !== undefined) element["#text"] = text
  return element as XmlElement
}
