import { decodeUtf8 } from "./XmlSyntaxError.ts"

/** A name that a part uses. Names are compared a million times, and the same name is always the same object. */
export interface XmlName {
  readonly name: string
  /** The empty text for none. */
  readonly prefix: string
  readonly localName: string
  readonly hash: number
  /** The latest scope in which its prefix was looked up, and what it meant there. */
  scope: XmlScope | undefined
  namespaceUri: string
  /** The latest tag that had an attribute of this name. */
  tag: number
}

/** The prefixes that an element declares, before those around it. */
export interface XmlScope {
  readonly namespaces: ReadonlyMap<string, string>
  readonly outer: XmlScope | undefined
}

/** A sheet has some fifty. */
const MOST_NAMES = 10_000
const SLOTS = 1024
const START =
  "A-Z_a-z\\xC0-\\xD6\\xD8-\\xF6\\xF8-\\u02FF\\u0370-\\u037D\\u037F-\\u1FFF\\u200C\\u200D\\u2070-\\u218F\\u2C00-\\u2FEF\\u3001-\\uD7FF\\uF900-\\uFDCF\\uFDF0-\\uFFFD\\u{10000}-\\u{EFFFF}"
const PART = `[${START}][${START}\\-.0-9\\xB7\\u0300-\\u036F\\u203F\\u2040]*`
const NAME = new RegExp(`^${PART}(?::${PART})?$`, "u")

export const isXmlName = (text: string): boolean => NAME.test(text)

export class XmlNames {
  readonly #byHash: (XmlName | undefined)[] = Array.from({ length: SLOTS })
  readonly #byText = new Map<string, XmlName>()

  /** The name whose bytes stand there; nothing for what is no name. `hash` is the one of `hashName`. */
  find(bytes: Uint8Array, start: number, end: number, hash: number): XmlName | undefined {
    const slot = hash & (SLOTS - 1)
    const known = this.#byHash[slot]
    if (known !== undefined && known.hash === hash && isWrittenAt(known.name, bytes, start, end)) {
      return known
    }
    const found = this.#add(decodeUtf8(bytes, start, end), hash)
    // Others than plain letters take more bytes than characters, and can't be compared one by one.
    if (found?.name.length === end - start) this.#byHash[slot] = found
    return found
  }

  #add(text: string, hash: number): XmlName | undefined {
    const known = this.#byText.get(text)
    if (known) return known
    if (this.#byText.size >= MOST_NAMES || !isXmlName(text)) return undefined
    // As a key, a text becomes the very one that the code compares it with.
    const name = Object.keys({ [text]: true })[0]!
    const colon = name.indexOf(":")
    const localName = Object.keys({ [name.slice(colon + 1)]: true })[0]!
    const added: XmlName = {
      name,
      prefix: name.slice(0, Math.max(0, colon)),
      localName,
      hash,
      scope: undefined,
      namespaceUri: "",
      tag: 0
    }
    this.#byText.set(name, added)
    return added
  }
}

/** Only for names of plain letters. */
export function isWrittenAt(name: string, bytes: Uint8Array, start: number, end: number): boolean {
  if (name.length !== end - start) return false
  for (let index = 0; index < name.length; index++) {
    if (name.charCodeAt(index) !== bytes[start + index]) return false
  }
  return true
}

const XML = "http://www.w3.org/XML/1998/namespace"
const XMLNS = "http://www.w3.org/2000/xmlns/"

export const OUTERMOST: XmlScope = {
  namespaces: new Map([
    ["", ""],
    ["xml", XML],
    ["xmlns", XMLNS]
  ]),
  outer: undefined
}

/** What the name's prefix stands for; nothing when nobody declared it. */
export function namespaceOf(name: XmlName, scope: XmlScope): string | undefined {
  if (name.scope === scope) return name.namespaceUri
  let at: XmlScope | undefined = scope
  while (at && !at.namespaces.has(name.prefix)) at = at.outer
  const found = at?.namespaces.get(name.prefix)
  if (found === undefined) return undefined
  name.scope = scope
  name.namespaceUri = found
  return found
}

/** Without a prefix an attribute is in no namespace, whatever holds for elements; the declaration itself is in one. */
export function attributeNamespaceOf(name: XmlName, scope: XmlScope): string | undefined {
  if (name.prefix !== "") return namespaceOf(name, scope)
  return name.name === "xmlns" ? XMLNS : ""
}

/** Whether XML lets a prefix stand for it. */
export function mayDeclare(prefix: string, namespaceUri: string): boolean {
  if (prefix === "xmlns" || namespaceUri === XMLNS) return false
  if ((prefix === "xml") !== (namespaceUri === XML)) return false
  return prefix === "" || namespaceUri !== ""
}
