import { forEachChild, hasOtherChild, isElement, localName, textOf } from "../xml/readXml.ts"
import type { XmlElement, XmlNode } from "../xml/XmlElement.ts"
import type { RawSidecar, RawXmlNode, SidecarIdFactory } from "./RawSidecar.ts"

/** `seed` is the part's path, or names a fragment that has no part yet. */
export function createSidecarIdFactory(seed: string): SidecarIdFactory {
  let count = 0
  return () => `${seed}#raw-${++count}`
}

/**
 * Keeps an element whole. Most decks are only shown, so the element takes its new form when somebody asks
 * for it.
 */
export function sidecarOf(
  name: string,
  element: XmlNode,
  nextId: SidecarIdFactory,
  orderingSlot?: number
): RawSidecar {
  let node: RawXmlNode | undefined
  return {
    id: nextId(),
    get node() {
      return (node ??= rawNodeOf(name, element))
    },
    ...(orderingSlot === undefined ? {} : { orderingSlot })
  }
}

/**
 * The children that their reader has no record for. Every child takes a slot, known or not, so a writer can
 * put each back between the same neighbours.
 */
export function collectUnknownSidecars(
  parent: XmlNode | undefined,
  knownNames: Pick<ReadonlySet<string>, "has">,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  return hasOtherChild(parent, knownNames) ? collectOthers(parent, knownNames, nextId) : NO_SIDECARS
}

const NO_SIDECARS: readonly RawSidecar[] = []

function collectOthers(
  parent: XmlNode | undefined,
  knownNames: Pick<ReadonlySet<string>, "has">,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  const sidecars: RawSidecar[] = []
  let slot = 0
  forEachChild(parent, (name, child) => {
    if (!knownNames.has(localName(name))) sidecars.push(sidecarOf(name, child, nextId, slot))
    slot++
  })
  return sidecars
}

/** All in one list. A record without sidecars has none. */
export function listed(
  ...lists: readonly (readonly RawSidecar[])[]
): readonly RawSidecar[] | undefined {
  for (const { length } of lists) if (length > 0) return lists.flat()
  return undefined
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
