import { SaxesParser } from "saxes"
import { BareObject } from "./BareObject.ts"
import { localName } from "./readXml.ts"
import { MAX_ATTRIBUTES, scanXml, type XmlHandler } from "./scanXml.ts"
import type {
  OrderedXml,
  OrderedXmlEntry,
  XmlAttributes,
  XmlElement,
  XmlNode
} from "./XmlElement.ts"

/** Readers walk trees by calling themselves, and a real part is some fifty elements deep. */
const MAX_DEPTH = 250

/** A text that is no well-formed XML, uses entities of its own, or is nested too deeply. */
export class XmlError extends Error {
  override readonly name: string = "XmlError"
}

export class XmlSizeError extends XmlError {
  override readonly name = "XmlSizeError"
}

export interface XmlTrees {
  /** Holds the root under its name. */
  readonly plain: XmlElement
  readonly ordered: OrderedXml
  readonly elementCount: number
}

export interface ParseXmlOptions {
  readonly maxElements?: number
  /** Local names of elements whose content nobody wants in order: a third of the time goes into that form. */
  readonly unorderedNames?: ReadonlySet<string>
  /** Local names of elements that the ordered form can do without altogether. */
  readonly unlistedNames?: ReadonlySet<string>
  /** Whether the ordered form names the elements alone: their attributes and texts stand in the plain one. */
  readonly hasBareOrder?: boolean
}

/**
 * Texts and attributes stay as written: neither trimmed nor turned into numbers. Only the white space that
 * sets elements apart is left out.
 */
export function parseXmlTrees(text: string, options: ParseXmlOptions = {}): XmlTrees {
  const trees = new TreeBuilder(options)
  if (scanXml(text, trees)) return trees.end()
  const judged = new TreeBuilder(options)
  parseWhole(text, judged)
  return judged.end()
}

function parseWhole(text: string, trees: TreeBuilder): void {
  let attributes: Record<`@_${string}`, string> | undefined
  let attributeCount = 0
  const parser = new SaxesParser()
  parser.on("error", (cause) => {
    throw new XmlError(`XML is not well-formed: ${cause.message}`, { cause })
  })
  parser.on("attribute", ({ name, value }) => {
    if (++attributeCount > MAX_ATTRIBUTES)
      throw new XmlError(`An element has more than ${MAX_ATTRIBUTES} attributes.`)
    attributes ??= new BareObject<string>()
    attributes[`@_${name}`] = value
  })
  parser.on("opentag", ({ name }) => {
    trees.open(name, attributes)
    attributes = undefined
    attributeCount = 0
  })
  parser.on("text", (text) => trees.addText(text))
  parser.on("cdata", (text) => trees.addText(text))
  parser.on("closetag", () => trees.close())
  parser.write(text).close()
}

class TreeBuilder implements XmlHandler {
  private readonly document: OpenElement
  private current: OpenElement
  private depth = 0
  private elementCount = 0
  private readonly maxElements: number
  private readonly unorderedNames: ReadonlySet<string>
  private readonly unlistedNames: ReadonlySet<string>

  constructor({
    maxElements = Infinity,
    unorderedNames = NO_NAMES,
    unlistedNames = NO_NAMES,
    hasBareOrder = false
  }: ParseXmlOptions) {
    this.document = new OpenElement(undefined, hasBareOrder)
    this.current = this.document
    this.maxElements = maxElements
    this.unorderedNames = unorderedNames
    this.unlistedNames = unlistedNames
  }

  open(name: string, attributes: XmlAttributes | undefined): void {
    this.count()
    this.depth++
    const { current } = this
    current.endText(true)
    const isOrdered = current.isOrdered && !this.unorderedNames.has(localName(name))
    this.current = current.openInside(name, attributes, isOrdered)
  }

  private count(): void {
    this.elementCount++
    if (this.elementCount > this.maxElements) throw new XmlSizeError("XML holds too many elements.")
    if (this.depth >= MAX_DEPTH)
      throw new XmlError(`XML is nested more than ${MAX_DEPTH} elements deep.`)
  }

  addText(text: string): void {
    this.current.text += text
  }

  close(): void {
    this.depth--
    const { current } = this
    this.current = current.parent!
    this.addChild(current.name, current.end(), current.ordered, current.attributes)
  }

  addEmpty(name: string, attributes: XmlAttributes | undefined): void {
    this.count()
    this.current.endText(true)
    this.addChild(name, (attributes as XmlElement | undefined) ?? "", NO_CONTENT, attributes)
  }

  private addChild(
    name: string,
    node: XmlNode,
    ordered: OrderedXml,
    attributes: XmlAttributes | undefined
  ): void {
    const { current } = this
    current.addChild(name, node)
    if (current.isOrdered && !this.unlistedNames.has(localName(name)))
      current.addEntry(entryOf(name, ordered, current.hasBareOrder ? undefined : attributes))
  }

  end(): XmlTrees {
    const { children, ordered } = this.document
    return { plain: children as XmlElement, ordered, elementCount: this.elementCount }
  }
}

export const parseXml = (text: string): XmlElement => parseXmlTrees(text).plain

export const parseXmlOrderedQualified = (text: string): OrderedXml => parseXmlTrees(text).ordered

const NO_NAMES: ReadonlySet<string> = new Set()
const NO_CONTENT: OrderedXmlEntry[] = []

function entryOf(
  name: string,
  ordered: OrderedXml,
  attributes: XmlAttributes | undefined
): OrderedXmlEntry {
  const entry = new BareObject<OrderedXml | XmlAttributes>()
  entry[name] = ordered
  if (attributes) entry[":@"] = attributes
  return entry
}

/** One for each depth: it serves all elements there, which follow each other. */
class OpenElement {
  name = ""
  attributes: XmlAttributes | undefined
  readonly parent: OpenElement | undefined
  private inside: OpenElement | undefined
  /** Whether anyone wants the content in order. */
  isOrdered = true
  /** Most elements have no content, and share one empty list. */
  ordered: OrderedXmlEntry[] = NO_CONTENT
  children: Record<string, XmlNode | XmlNode[]> | undefined
  /** Since the last child. */
  text = ""
  private wholeText = ""
  readonly hasBareOrder: boolean

  constructor(parent: OpenElement | undefined, hasBareOrder: boolean) {
    this.parent = parent
    this.hasBareOrder = hasBareOrder
  }

  openInside(name: string, attributes: XmlAttributes | undefined, isOrdered: boolean): OpenElement {
    const element = (this.inside ??= new OpenElement(this, this.hasBareOrder))
    element.name = name
    element.attributes = attributes
    element.isOrdered = isOrdered
    element.ordered = NO_CONTENT
    element.children = undefined
    element.text = ""
    element.wholeText = ""
    return element
  }

  addChild(name: string, node: XmlNode): void {
    const children = (this.children ??= this.withAttributes())
    const siblings = children[name]
    if (siblings === undefined) children[name] = node
    else if (Array.isArray(siblings)) siblings.push(node)
    else children[name] = [siblings, node]
  }

  endText(isBesideChild: boolean): void {
    const { text } = this
    if (text === "") return
    this.text = ""
    if (isBesideChild && !/[^ \t\r\n]/.test(text)) return
    if (this.isOrdered && !this.hasBareOrder) this.addEntry({ "#text": text })
    this.wholeText += text
  }

  addEntry(entry: OrderedXmlEntry): void {
    if (this.ordered === NO_CONTENT) this.ordered = [entry]
    else this.ordered.push(entry)
  }

  end(): XmlNode {
    this.endText(this.children !== undefined)
    const { attributes, children, wholeText } = this
    if (!children && !attributes) return wholeText
    if (wholeText === "") return (children as XmlElement | undefined) ?? attributes!
    const element = children ?? this.withAttributes()
    element["#text"] = wholeText
    return element as XmlElement
  }

  /** The element without its content. A copy where the attributes stand in the ordered form, too. */
  private withAttributes(): Record<string, XmlNode | XmlNode[]> {
    const { attributes, parent } = this
    if (!attributes) return new BareObject<XmlNode | XmlNode[]>()
    if (this.hasBareOrder || !parent!.isOrdered) return attributes
    return Object.assign(new BareObject<XmlNode | XmlNode[]>(), attributes)
  }
}
