import { asEmu, type Emu } from "../base/units.ts"
import type { XmlElement, XmlNode } from "./XmlElement.ts"

// Prefixes are free in a file ("a:off" is only a habit), so children are found by their local names.
// A missing node is an element without attributes and children.

/** The name after the prefix. */
export function localName(name: string): string {
  let local = localNames.get(name)
  if (local === undefined) {
    local = name.slice(name.indexOf(":") + 1)
    if (localNames.size < MOST_KNOWN_NAMES) localNames.set(name, local)
  }
  return local
}

/** Readers ask for some hundred names, a million times for a large deck, but a file may bring others. */
const MOST_KNOWN_NAMES = 1000
const localNames = new Map<string, string>()

export function getChild(node: XmlNode | undefined, name: string): XmlNode | undefined {
  const children = childValue(node, name)
  return isList(children) ? children[0] : children
}

export function getChildArray(node: XmlNode | undefined, name: string): readonly XmlNode[] {
  const children = childValue(node, name)
  return children === undefined ? NO_NODES : xmlNodes(children)
}

const NO_NODES: readonly XmlNode[] = []

/** Whether there is such a child, be it empty. */
export function hasChild(node: XmlNode | undefined, name: string): boolean {
  return childValue(node, name) !== undefined
}

export function getChildText(node: XmlNode | undefined, name: string): string | undefined {
  const child = getChild(node, name)
  return child === undefined ? undefined : textOf(child)
}

/** The element's own text; "" when it has none. */
export function textOf(node: XmlNode): string {
  return typeof node === "string" ? node : ((node["#text"] as string | undefined) ?? "")
}

/** By the whole name, prefix included. For attributes that have a prefix ask `getNamespacedAttr`. */
export function getAttr(node: XmlNode | undefined, name: string): string | undefined {
  if (!isElement(node)) return undefined
  let key = attributeKeys.get(name)
  if (key === undefined) {
    key = `@_${name}`
    if (attributeKeys.size < MOST_KNOWN_NAMES) attributeKeys.set(name, key)
  }
  return node[key]
}

/** Joining the two texts anew for each of a deck's million attributes would take a tenth of its reading. */
const attributeKeys = new Map<string, `@_${string}`>()

/** An attribute that has a prefix, whatever that is: "id" finds "r:id", but no "id" without a prefix. */
export function getNamespacedAttr(node: XmlNode | undefined, name: string): string | undefined {
  if (!isElement(node)) return undefined
  for (const key in node)
    if (key.startsWith("@_") && hasLocalName(key, name) && key.length > name.length + 2)
      return node[key as `@_${string}`]
  return undefined
}

/** Strict files write "50%" where others write 50000. What is no finite number counts as absent. */
export function numericAttr(node: XmlNode | undefined, name: string): number | undefined {
  const text = getAttr(node, name)
  if (text === undefined) return undefined
  const number = text.endsWith("%") ? 1000 * Number(text.slice(0, -1)) : Number(text)
  return Number.isFinite(number) ? number : undefined
}

const EMU_OF_UNIT: Readonly<Record<string, number>> = {
  in: 914400,
  cm: 360000,
  mm: 36000,
  pt: 12700,
  pc: 152400,
  pi: 152400
}

/** A length is a number of EMU, or has its unit with it: "2.5cm". */
export function emuAttr(node: XmlNode | undefined, name: string): Emu | undefined {
  const number = numericAttr(node, name)
  const text = number === undefined ? getAttr(node, name) : undefined
  if (text === undefined) return number
  const [, length, unit] = /^(-?[\d.]+)(in|cm|mm|pt|pc|pi)$/.exec(text) ?? []
  const emu = Math.round(Number(length) * (EMU_OF_UNIT[unit ?? ""] ?? NaN))
  return Number.isFinite(emu) ? asEmu(emu) : undefined
}

/** The yes of an XML Schema boolean. */
export function isTrue(text: string | undefined): boolean {
  return text === "1" || text === "true"
}

/** The names, with their prefixes, of all children with that local name. */
export function childKeys(node: XmlNode | undefined, name: string): string[] {
  return elementKeys(node).filter((key) => hasLocalName(key, name))
}

/** The name with that prefix, or without one for "", when there is such a child. */
export function qualifiedChildKey(
  node: XmlNode | undefined,
  prefix: string,
  name: string
): string | undefined {
  const key = prefix === "" ? name : `${prefix}:${name}`
  return isElement(node) && node[key] !== undefined ? key : undefined
}

/** All children of one name together, the names in order of first appearance. */
export function forEachChild(
  node: XmlNode | undefined,
  visit: (name: string, child: XmlNode) => void
): void {
  if (!isElement(node)) return
  for (const name in node) {
    if (!isElementKey(name)) continue
    const children = node[name]!
    if (isList(children)) for (const child of children) visit(name, child)
    else visit(name, children)
  }
}

/** Whether there is any child, whatever its name. */
export function hasChildren(node: XmlNode | undefined): boolean {
  if (!isElement(node)) return false
  for (const name in node) if (isElementKey(name)) return true
  return false
}

/** Whether there is any child whose local name is none of these. */
export function hasOtherChild(
  node: XmlNode | undefined,
  names: Pick<ReadonlySet<string>, "has">
): boolean {
  if (!isElement(node)) return false
  for (const name in node) if (isElementKey(name) && !names.has(localName(name))) return true
  return false
}

/** What `find` makes of the first child that it makes anything of. */
export function findInChildren<Found>(
  node: XmlNode | undefined,
  find: (name: string, child: XmlNode) => Found | undefined
): Found | undefined {
  if (!isElement(node)) return undefined
  for (const name in node) {
    if (!isElementKey(name)) continue
    const children = node[name]!
    for (let index = 0; index < (isList(children) ? children.length : 1); index++) {
      const found = find(name, isList(children) ? children[index]! : children)
      if (found !== undefined) return found
    }
  }
  return undefined
}

/** The names of the children, in order of first appearance. */
export function elementKeys(node: XmlNode | undefined): string[] {
  return isElement(node) ? Object.keys(node).filter(isElementKey) : []
}

/** All children whose whole name, prefix included, is this one. */
export function childrenNamed(node: XmlNode | undefined, name: string): readonly XmlNode[] {
  const children = isElement(node) ? node[name] : undefined
  return children === undefined ? [] : xmlNodes(children)
}

/** One child or a list of them as a list. */
export function xmlNodes(children: XmlNode | readonly XmlNode[]): readonly XmlNode[] {
  return isList(children) ? children : [children]
}

export function isElement(node: XmlNode | undefined): node is XmlElement {
  return typeof node === "object"
}

function childValue(
  node: XmlNode | undefined,
  name: string
): XmlNode | readonly XmlNode[] | undefined {
  if (!isElement(node)) return undefined
  for (const key in node) if (hasLocalName(key, name) && isElementKey(key)) return node[key]
  return undefined
}

export function hasLocalName(key: string, name: string): boolean {
  const start = key.length - name.length
  return start === 0 ? key === name : key.charCodeAt(start - 1) === COLON && key.endsWith(name)
}

const COLON = 58

function isElementKey(key: string): boolean {
  return !key.startsWith("@_") && key !== "#text"
}

// `Array.isArray` alone doesn't see through `readonly`.
function isList(
  children: XmlNode | readonly XmlNode[] | undefined
): children is readonly XmlNode[] {
  return Array.isArray(children)
}
