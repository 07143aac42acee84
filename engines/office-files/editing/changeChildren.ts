import { EditableElement } from "./EditableElement.ts"

/** Where a schema wants its children: local names, the first one first. */
export type ChildOrder = readonly string[]

/** Shapes, colours and texts, the same in all office files; strict ones have another address for them. */
const DRAWING_NAMESPACES: ReadonlySet<string> = new Set([
  "http://schemas.openxmlformats.org/drawingml/2006/main",
  "http://purl.oclc.org/ooxml/drawingml/main"
])

/** With the prefix that drawings have there. */
export function drawingName(parent: EditableElement, local: string): string {
  for (let element: EditableElement | null = parent; element; element = element.parent) {
    for (const name of element.attributeNames) {
      const isDeclared = name === "xmlns" || name.startsWith("xmlns:")
      if (!isDeclared || !DRAWING_NAMESPACES.has(element.get(name)!)) continue
      return name === "xmlns" ? local : `${name.slice("xmlns:".length)}:${local}`
    }
  }
  return `a:${local}`
}

/** With the prefix of the parent. */
export const siblingName = ({ name }: EditableElement, local: string): string =>
  name.slice(0, name.indexOf(":") + 1) + local

/** Before the first child that has to stand behind it; last when none has. */
export function insertChildByOrder(
  parent: EditableElement,
  child: EditableElement,
  order: ChildOrder
): void {
  const rank = order.indexOf(child.local)
  parent.insert(child, parent.elements.find(({ local }) => order.indexOf(local) > rank) ?? null)
}

/** The child with this local name, made in its place when there is none. */
export function ensureChildInOrder(
  parent: EditableElement,
  name: string,
  order: ChildOrder
): EditableElement {
  const child = EditableElement.create(name)
  const known = parent.child(child.local)
  if (known) return known
  insertChildByOrder(parent, child, order)
  return child
}

/** In the place of the first child with that local name; others with it go. Null takes all away. */
export function replaceChild(
  parent: EditableElement,
  local: string,
  child: EditableElement | null,
  order: ChildOrder
): void {
  const [first, ...others] = parent.childrenNamed(local)
  for (const other of others) other.remove()
  if (!child) first?.remove()
  else if (first) first.replaceWith(child)
  else insertChildByOrder(parent, child, order)
}

export function setChildText(parent: EditableElement, local: string, text: string): void {
  const child = parent.child(local) ?? EditableElement.create(siblingName(parent, local))
  if (!child.parent) parent.insert(child)
  child.text = text
}
