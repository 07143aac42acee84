/*
 * Changes one XML part of a file while keeping what nobody touched. `editPart` decodes the bytes,
 * hands the root to a callback that changes it in place, and writes the text again. The document
 * holds the text around the root as it was, and the root writes itself.
 */
import { decodeXml } from "../xml/decodeXml.ts"
import { XmlError } from "../xml/parseXml.ts"
import { scanElements } from "../xml/scanElements.ts"
import { EditableElement } from "./EditableElement.ts"

/** One part that can be changed. */
export class EditableDocument {
  readonly root: EditableElement
  readonly #before: string
  readonly #after: string

  private constructor(root: EditableElement, before: string, after: string) {
    this.root = root
    this.#before = before
    this.#after = after
  }

  static parse(text: string): EditableDocument {
    const [at, ...others] = scanElements(text)
    // Both no root and a second one are refused, before any change is made.
    if (!at || others.length > 0) throw new XmlError("XML has one root")
    return new EditableDocument(
      EditableElement.read(text, at),
      text.slice(0, at.start),
      text.slice(at.end)
    )
  }

  toString(): string {
    return this.#before + this.root.toString() + this.#after
  }
}

export const parseXmlForEditing = (text: string): EditableDocument => EditableDocument.parse(text)

export const buildXmlPreservingChildOrder = (document: EditableDocument): string =>
  document.toString()

/** The bytes of a changed part, in the encoding that it had. */
function encodeLike(original: Uint8Array, text: string): Uint8Array {
  const [first, second] = original
  // Told by a byte order mark, or by a first "<" in two bytes; anything else is written as UTF-8.
  const isLittleEndian = (first === 0xff && second === 0xfe) || (first === 0x3c && second === 0)
  const isBigEndian = (first === 0xfe && second === 0xff) || (first === 0 && second === 0x3c)
  if (!isLittleEndian && !isBigEndian) return new TextEncoder().encode(text)
  const bytes = new Uint8Array(text.length * 2)
  const view = new DataView(bytes.buffer)
  for (let place = 0; place < text.length; place += 1) {
    // Surrogate pairs are copied as their two units, so two bytes for each unit of the length are
    // exact.
    view.setUint16(place * 2, text.charCodeAt(place), isLittleEndian)
  }
  return bytes
}

/** Changes a part and gives its new bytes: the very same ones when nothing changed. */
export function editPart(bytes: Uint8Array, change: (root: EditableElement) => void): Uint8Array {
  const text = decodeXml(bytes)
  const document = parseXmlForEditing(text)
  change(document.root)
  const changed = buildXmlPreservingChildOrder(document)
  return changed === text ? bytes : encodeLike(bytes, changed)
}
