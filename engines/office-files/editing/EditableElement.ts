import { decodeReferences } from "../xml/decodeReferences.ts"
import { localName } from "../xml/readXml.ts"
import { scanElements, type ScannedElement } from "../xml/scanElements.ts"
import { escapeAttribute, escapeText, needsPreservedSpace } from "./escapeXml.ts"

/** Text, comments and the like between elements, as written. */
export type EditableNode = EditableElement | string

interface EditableAttribute {
  /** As written, with its prefix. */
  readonly name: string
  /** As written, without its quotes. */
  readonly written: string
}

/** Where an element stands in the text that it was read from. */
interface Source {
  readonly text: string
  readonly at: ScannedElement
}

const ATTRIBUTE = /\s([^\s=/>]+)\s*=\s*("[^"]*"|'[^']*')/g

/**
 * An element that can be changed. What nobody touches is written as the very text that it was read from: an
 * edit of one shape leaves every other byte of its slide alone. It is read as far as somebody looks into it.
 */
export class EditableElement {
  readonly name: string
  #parent: EditableElement | null = null
  #attributes: readonly EditableAttribute[] | undefined
  #children: EditableNode[] | undefined
  /** Null once something in it has changed. */
  #source: Source | null
  /** The start tag as written. Null once an attribute has changed. */
  #tag: string | null

  private constructor(name: string, source: Source | null) {
    this.name = name
    this.#source = source
    this.#tag = source && source.text.slice(source.at.start, source.at.startTagEnd + 1)
  }

  /** A new one, without anything in it. */
  static create(name: string, attributes: Readonly<Record<string, string>> = {}): EditableElement {
    const element = new EditableElement(name, null)
    element.#attributes = []
    element.#children = []
    for (const [attribute, value] of Object.entries(attributes)) element.set(attribute, value)
    return element
  }

  static read(text: string, at: ScannedElement): EditableElement {
    return new EditableElement(at.name, { text, at })
  }

  /** The elements of a piece of XML. */
  static parse(xml: string): EditableElement[] {
    return scanElements(xml).map((at) => EditableElement.read(xml, at))
  }

  get local(): string {
    return localName(this.name)
  }

  /** Whether it still is what was read, with all that stands in it. */
  get isUntouched(): boolean {
    return this.#source !== null
  }

  get parent(): EditableElement | null {
    return this.#parent
  }

  /** Everything in it, in its order. */
  get children(): readonly EditableNode[] {
    return this.#readChildren()
  }

  get elements(): readonly EditableElement[] {
    return this.#readChildren().filter((child) => typeof child !== "string")
  }

  /** By its qualified name. */
  get(name: string): string | undefined {
    const attribute = this.#readAttributes().find((known) => known.name === name)
    return attribute && decodeReferences(attribute.written.replaceAll(/\r\n?/g, "\n"))
  }

  get attributeNames(): readonly string[] {
    return this.#readAttributes().map(({ name }) => name)
  }

  /** A new attribute comes last; undefined takes it away. */
  set(name: string, value: string | undefined): void {
    if (this.get(name) === value) return
    const attributes = this.#readAttributes()
    const written = value === undefined ? null : { name, written: escapeAttribute(value) }
    const isKnown = attributes.some((known) => known.name === name)
    this.#attributes = isKnown
      ? attributes.flatMap((known) => (known.name === name ? (written ?? []) : known))
      : [...attributes, written!]
    this.#tag = null
    this.#touch()
  }

  /** The first child with this local name, whatever its prefix. */
  child(local: string): EditableElement | undefined {
    return this.elements.find((element) => element.local === local)
  }

  childrenNamed(local: string): readonly EditableElement[] {
    return this.elements.filter((element) => element.local === local)
  }

  /** Follows local names down. */
  find(...path: readonly string[]): EditableElement | undefined {
    return path.reduce<EditableElement | undefined>((element, local) => element?.child(local), this)
  }

  /** The text that stands directly in it. */
  get text(): string {
    return this.#readChildren()
      .filter((child) => typeof child === "string")
      .map(readText)
      .join("")
  }

  /** Takes the place of all that was in it. */
  set text(text: string) {
    if (this.text === text && this.elements.length === 0) return
    this.replaceChildren(text === "" ? [] : [escapeText(text)])
    this.set("xml:space", needsPreservedSpace(text) ? "preserve" : undefined)
  }

  /** Before that child, or last. The node leaves the place that it had. */
  insert(node: EditableElement, before: EditableElement | null = null): void {
    node.remove()
    const children = this.#readChildren()
    const place = before === null ? children.length : children.indexOf(before)
    if (place === -1) throw new Error(`${before!.name} stands elsewhere than in ${this.name}`)
    children.splice(place, 0, node)
    node.#parent = this
    this.#touch()
  }

  remove(): void {
    const parent = this.#parent
    if (!parent) return
    parent.#readChildren().splice(parent.#readChildren().indexOf(this), 1)
    this.#parent = null
    parent.#touch()
  }

  /** The others take its place, in their order. */
  replaceWith(...elements: readonly EditableElement[]): void {
    const parent = this.#parent
    if (!parent) throw new Error(`${this.name} stands nowhere`)
    for (const element of elements) if (element !== this) element.remove()
    const siblings = parent.#readChildren()
    this.#parent = null
    siblings.splice(siblings.indexOf(this), 1, ...elements)
    for (const element of elements) element.#parent = parent
    parent.#touch()
  }

  replaceChildren(nodes: readonly EditableNode[]): void {
    for (const child of this.elements) child.#parent = null
    for (const node of nodes) {
      if (typeof node === "string") continue
      node.remove()
      node.#parent = this
    }
    this.#children = [...nodes]
    this.#touch()
  }

  /** The same once more, standing nowhere. */
  clone(): EditableElement {
    const copy = new EditableElement(this.name, this.#source)
    if (this.#source) return copy
    copy.#tag = this.#tag
    copy.#attributes = this.#readAttributes()
    copy.#children = []
    copy.replaceChildren(
      this.#readChildren().map((child) => (typeof child === "string" ? child : child.clone()))
    )
    return copy
  }

  /** What a prefix stands for here; undefined where nobody has declared it. */
  namespaceOf(prefix: string): string | undefined {
    const name = prefix === "" ? "xmlns" : `xmlns:${prefix}`
    return this.get(name) ?? this.#parent?.namespaceOf(prefix)
  }

  /** `instead` has what to write for elements within this one. */
  toString(instead?: ReadonlyMap<EditableElement, string>): string {
    if (this.#source) return this.#source.text.slice(this.#source.at.start, this.#source.at.end)
    const inside = this.#readChildren()
      .map((child) =>
        typeof child === "string" ? child : (instead?.get(child) ?? child.toString(instead))
      )
      .join("")
    const tag = this.#tag ?? this.#writeTag()
    const isClosed = tag.endsWith("/>")
    if (inside === "") return isClosed ? tag : tag.replace(/\s*>$/, "/>")
    const start = isClosed ? tag.replace(/\s*\/>$/, ">") : tag
    return `${start}${inside}</${this.name}>`
  }

  #writeTag(): string {
    const attributes = this.#readAttributes().map(({ name, written }) => ` ${name}="${written}"`)
    return `<${this.name}${attributes.join("")}>`
  }

  #touch(): void {
    // What stands in it is read before its source goes.
    this.#readAttributes()
    this.#readChildren()
    this.#source = null
    const parent = this.#parent
    // Whoever has changed before has told it further up.
    if (parent && parent.#source) parent.#touch()
  }

  #readAttributes(): readonly EditableAttribute[] {
    this.#attributes ??= Array.from((this.#tag ?? "").matchAll(ATTRIBUTE), ([, name, quoted]) => ({
      name: name!,
      // Written anew, it stands in double quotes.
      written: quoted!.slice(1, -1).replaceAll('"', "&quot;")
    }))
    return this.#attributes
  }

  #readChildren(): EditableNode[] {
    if (this.#children) return this.#children
    const { text, at } = this.#source!
    const children: EditableNode[] = []
    let end = at.startTagEnd + 1
    const addText = (until: number): void => {
      if (until > end) children.push(text.slice(end, until))
    }
    for (const scanned of at.children) {
      addText(scanned.start)
      const child = EditableElement.read(text, scanned)
      child.#parent = this
      children.push(child)
      end = scanned.end
    }
    if (text[at.startTagEnd - 1] !== "/") addText(text.lastIndexOf("</", at.end - 1))
    this.#children = children
    return children
  }
}

/** Without comments and instructions; what stands in a CDATA section is text as it is. */
const readText = (written: string): string =>
  written
    .replaceAll(/\r\n?/g, "\n")
    .split(/(<!--[\s\S]*?-->|<\?[\s\S]*?\?>|<!\[CDATA\[[\s\S]*?\]\]>)/)
    .map((piece) => {
      if (piece.startsWith("<![CDATA[")) return piece.slice(9, -3)
      return piece.startsWith("<") ? "" : decodeReferences(piece)
    })
    .join("")
