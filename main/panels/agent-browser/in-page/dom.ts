// A form answers to the names of its fields, and a document to those of its pictures and forms: with an
// <input name="hidden"> in it, `form.hidden` is that field. So both are asked by way of their prototypes,
// which are ours alone in this world.

export const tagOf = (element: Element): string =>
  Reflect.get(Element.prototype, "localName", element)

export const attributeOf = (element: Element, name: string): string | null =>
  Element.prototype.getAttribute.call(element, name)

export const hasAttribute = (element: Element, name: string): boolean =>
  Element.prototype.hasAttribute.call(element, name)

export const matches = (element: Element, selector: string): boolean =>
  Element.prototype.matches.call(element, selector)

export const isConnected = (node: Node): boolean => Reflect.get(Node.prototype, "isConnected", node)

/** In pixels of the window. */
export const boxOf = (element: Element): DOMRect =>
  Element.prototype.getBoundingClientRect.call(element)

/** The body, or whatever a document without one begins with. */
export const pageBody = (): Element =>
  Reflect.get(Document.prototype, "body", document) ?? pageRoot()

export const pageRoot = (): Element => Reflect.get(Document.prototype, "documentElement", document)

const shadowOf = (node: Node): ShadowRoot | null =>
  node instanceof Element ? Reflect.get(Element.prototype, "shadowRoot", node) : null

/** What the user sees inside a node, in its order. */
export function composedChildren(node: Node): Iterable<Node> {
  if (node instanceof HTMLSlotElement) {
    const assigned = node.assignedNodes({ flatten: true })
    if (assigned.length > 0) return assigned
  }
  if (node instanceof HTMLDetailsElement && !node.open) {
    return node.querySelectorAll(":scope > summary")
  }
  return Reflect.get(Node.prototype, "childNodes", shadowOf(node) ?? node)
}

/** Where the user sees the element: in a slot, and not in the shadow tree around it. */
export function composedParent(element: Element): Element | null {
  const slot: Element | null = Reflect.get(Element.prototype, "assignedSlot", element)
  const parent: Node | null = slot ?? Reflect.get(Node.prototype, "parentNode", element)
  if (parent instanceof ShadowRoot) return parent.host
  return parent instanceof Element ? parent : null
}

/** The element itself and all around it, outwards. */
export function* lineageOf(element: Element | null): Generator<Element> {
  for (let next = element; next; next = composedParent(next)) yield next
}

/** The innermost element at a place in the window, also inside open shadow trees. */
export function elementAt(x: number, y: number): Element | null {
  let hit: Element | null = Document.prototype.elementFromPoint.call(document, x, y)
  for (let shadow = hit && shadowOf(hit); shadow;) {
    const inner = shadow.elementFromPoint(x, y)
    if (!inner || inner === hit) break
    hit = inner
    shadow = shadowOf(inner)
  }
  return hit
}

/** What has the keyboard. */
export function findFocused(): Element | null {
  let focused: Element | null = Reflect.get(Document.prototype, "activeElement", document)
  while (focused) {
    const inner = shadowOf(focused)?.activeElement
    if (!inner) break
    focused = inner
  }
  return focused
}

export function findById(root: Node, id: string): Element | null {
  if (root instanceof Document) return Document.prototype.getElementById.call(root, id)
  return root instanceof ShadowRoot ? root.getElementById(id) : null
}

export const rootOf = (element: Element): Node => Node.prototype.getRootNode.call(element)

/** A field whose text the user would not want to be read to anybody. */
export function isSensitiveField(element: Element): boolean {
  if (!fieldTags.has(tagOf(element))) return false
  if (
    element instanceof HTMLInputElement &&
    attributeOf(element, "type")?.toLowerCase() === "password"
  )
    return true
  const tokens = (attributeOf(element, "autocomplete") ?? "").trim().toLowerCase().split(/\s+/)
  return tokens.some(
    (token) =>
      SENSITIVE_AUTOCOMPLETE.has(token) || token.startsWith("cc-") || token.endsWith("-password")
  )
}

export const fieldTags: ReadonlySet<string> = new Set(["input", "textarea", "select"])
const SENSITIVE_AUTOCOMPLETE: ReadonlySet<string> = new Set(["one-time-code"])
