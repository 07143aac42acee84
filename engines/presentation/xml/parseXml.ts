import { SaxesParser } from "saxes"
import type {
  OrderedXml,
  OrderedXmlEntry,
  XmlAttributes,
  XmlElement,
  XmlNode
} from "./XmlElement.ts"

/** Readers walk trees by calling themselves, and a real part is some fifty elements deep. */
const MAX_DEPTH = 1000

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

/**
 * Texts and attributes stay as written: neither trimmed nor turned into numbers. Only the white space that
 * sets elements apart is left out.
 */
export function parseXmlTrees(text: string, maxElements = Infinity): XmlTrees {
  const attributeKeys = new Map<string, `@_${string}`>()
  const document = new OpenElement("", undefined, undefined)
  let current = document
  let depth = 0
  let elementCount = 0
  let attributes: Record<`@_${string}`, string> | undefined
  const addText = (text: string): void => {
    current.text += text
  }
  const parser = new SaxesParser()
  parser.on("error", (cause) => {
    throw new XmlError(`XML is not well-formed: ${cause.message}`, { cause })
  })
  parser.on("attribute", ({ name, value }) => {
    let key = attributeKeys.get(name)
    if (key === undefined) attributeKeys.set(name, (key = `@_${name}`))
    attributes ??= new BareObject<string>()
    attributes[key] = value
  })
  parser.on("opentag", ({ name }) => {
    depth++
    elementCount++
    if (elementCount > maxElements) throw new XmlSizeError("XML holds too many elements.")
    if (depth > MAX_DEPTH) throw new XmlError(`XML is nested more than ${MAX_DEPTH} elements deep.`)
    current.endText(true)
    current = new OpenElement(name, attributes, current)
    attributes = undefined
  })
  parser.on("text", addText)
  parser.on("cdata", addText)
  parser.on("closetag", () => {
    depth--
    const parent = current.parent!
    parent.addChild(current)
    current = parent
  })
  parser.write(text).close()
  return { plain: document.children as XmlElement, ordered: document.ordered, elementCount }
}

export const parseXml = (text: string): XmlElement => parseXmlTrees(text).plain

export const parseXmlOrderedQualified = (text: string): OrderedXml => parseXmlTrees(text).ordered

/** Inherits nothing, so that "__proto__" and "constructor" are names like any other. */
const BareObject = function () {} as unknown as new <Value>() => Record<string, Value>
BareObject.prototype = Object.create(null)

const NO_CONTENT: OrderedXmlEntry[] = []

class OpenElement {
  readonly name: string
  readonly attributes: XmlAttributes | undefined
  readonly parent: OpenElement | undefined
  /** Most elements have no content, and share one empty list. */
  ordered: OrderedXmlEntry[] = NO_CONTENT
  children: Record<string, XmlNode | XmlNode[]> | undefined
  /** Since the last child. */
  text = ""
  private wholeText = ""

  constructor(
    name: string,
    attributes: XmlAttributes | undefined,
    parent: OpenElement | undefined
  ) {
    this.name = name
    this.attributes = attributes
    this.parent = parent
  }

  addChild(child: OpenElement): void {
    const { name } = child
    const node = child.end()
    const children = (this.children ??= copyOf(this.attributes))
    const siblings = children[name]
    if (siblings === undefined) children[name] = node
    else if (Array.isArray(siblings)) siblings.push(node)
    else children[name] = [siblings, node]
    const entry = new BareObject<OrderedXml | XmlAttributes>()
    entry[name] = child.ordered
    if (child.attributes) entry[":@"] = child.attributes
    this.addEntry(entry)
  }

  endText(isBesideChild: boolean): void {
    const { text } = this
    if (text === "") return
    this.text = ""
    if (isBesideChild && !/[^ \t\r\n]/.test(text)) return
    this.addEntry({ "#text": text })
    this.wholeText += text
  }

  private addEntry(entry: OrderedXmlEntry): void {
    if (this.ordered === NO_CONTENT) this.ordered = [entry]
    else this.ordered.push(entry)
  }

  private end(): XmlNode {
    this.endText(this.children !== undefined)
    const { attributes, children, wholeText } = this
    if (!children && !attributes) return wholeText
    if (wholeText === "") return (children as XmlElement | undefined) ?? attributes!
    const element = children ?? copyOf(attributes)
    element["#text"] = wholeText
    return element as XmlElement
  }
}

function copyOf(attributes: XmlAttributes | undefined): Record<string, XmlNode | XmlNode[]> {
  return Object.assign(new BareObject<XmlNode | XmlNode[]>(), attributes)
}
