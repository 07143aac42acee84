import { childrenNamed, elementKeys, hasLocalName } from "./readXml.ts"
import type { OrderedXml, OrderedXmlEntry, XmlNode } from "./XmlElement.ts"

export interface ChildInOrder {
  /** As written, with its prefix. */
  readonly name: string
  readonly node: XmlNode
  /** The children in their order; absent when the parent's order isn't known. */
  readonly ordered?: OrderedXml
}

/**
 * The children of an element as they follow each other in the file. `ordered` is the same element's content
 * in order; without it children of one name stand together.
 */
export function childrenInOrder(
  parent: XmlNode | undefined,
  ordered: OrderedXml | undefined
): ChildInOrder[] {
  if (!ordered)
    return elementKeys(parent).flatMap((name) =>
      childrenNamed(parent, name).map((node) => ({ name, node }))
    )
  const children: ChildInOrder[] = []
  // Most names occur once, and their children needn't be counted.
  let usedOfName: Map<string, number> | undefined
  for (const entry of ordered) {
    const name = orderedElementKey(entry)
    if (name === undefined) continue
    const siblings = childrenNamed(parent, name)
    let place = 0
    if (siblings.length > 1) {
      usedOfName ??= new Map()
      place = usedOfName.get(name) ?? 0
      usedOfName.set(name, place + 1)
    }
    const node = siblings[place]
    if (node !== undefined) children.push({ name, node, ordered: entry[name] as OrderedXml })
  }
  return children
}

/** The element's name as written; none for a text. */
export function orderedElementKey(entry: OrderedXmlEntry): string | undefined {
  for (const key in entry) if (key !== ":@" && key !== "#text") return key
  return undefined
}

/** Goes down from the first child of each name to the next; gives the content of the last. */
export function navigateOrdered(
  ordered: OrderedXml | undefined,
  path: readonly string[]
): OrderedXmlEntry[] | undefined {
  let content = ordered
  for (const name of path) content = orderedChildChildren(content, name)
  return content && [...content]
}

/** The content of the first child with that local name. */
export function orderedChildChildren(
  ordered: OrderedXml | undefined,
  name: string
): OrderedXml | undefined {
  for (const entry of ordered ?? []) {
    const content = contentOf(entry, name)
    if (content) return content
  }
  return undefined
}

/** The contents of all children with that local name. */
export function orderedChildChildrenList(
  ordered: OrderedXml | undefined,
  name: string
): OrderedXml[] {
  const contents: OrderedXml[] = []
  for (const entry of ordered ?? []) {
    const content = contentOf(entry, name)
    if (content) contents.push(content)
  }
  return contents
}

/** The content of a child of this one entry, which must have the parent's name. */
export function orderedNestedChildChildren(
  entry: OrderedXmlEntry | undefined,
  parentName: string,
  childName: string
): OrderedXml | undefined {
  return entry && orderedChildChildren(contentOf(entry, parentName), childName)
}

function contentOf(entry: OrderedXmlEntry, name: string): OrderedXml | undefined {
  for (const key in entry)
    if (hasLocalName(key, name) && key !== ":@") return entry[key] as OrderedXml
  return undefined
}
