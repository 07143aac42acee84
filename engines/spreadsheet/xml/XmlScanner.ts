/*
 * Turns chunks of bytes into calls of a handler's `open`, `text` and `close`. `write` appends a
 * chunk to one buffer, and `Scan.read` goes through it piece by piece, a tag, text or section at a
 * time, and tells how far it came; the rest moves to the front and waits for more bytes. A piece
 * that is cut off is read again from its beginning, so it may change nothing lasting until it is
 * whole. The `Scan` is also the object that the handler gets, with offsets into that buffer. After
 * the last `write`, `end` must be called, since only it notices what is unfinished.
 */
import { XlsxRefusalError, decodeKnownReferences } from "../../office-files/index.ts"
import { readCellPlace, readDecimal, readWhole } from "./readNumber.ts"
import {
  attributeNamespaceOf,
  isWrittenAt,
  isXmlName,
  mayDeclare,
  namespaceOf,
  OUTERMOST,
  type XmlName,
  XmlNames,
  type XmlScope
} from "./XmlNames.ts"
import type { XmlScan, XmlScanAttribute, XmlScanHandler } from "./XmlScan.ts"
import { decodeUtf8, XmlSyntaxError } from "./XmlSyntaxError.ts"

/**
 * In UTF-8 the bytes of wider characters are all above 127, so none of these codes can turn up
 * inside one.
 */
const BANG = 33
const QUOTE = 34
const APOSTROPHE = 39
const SLASH = 47
const LESS = 60
const EQUALS = 61
const GREATER = 62
const QUESTION = 63

/** Readers keep the way to an element, and a real sheet is some ten elements deep. */
const MAX_DEPTH = 250
const MAX_ATTRIBUTES = 1000
/** A cell's text has at most 32,767 characters. Whatever is longer has to be in memory as a whole. */
const MAX_TOKEN_BYTES = 16_000_000
/** Shorter pieces of a text are copies; a longer one would keep the whole text in memory. */
const LONGEST_COPIED_PIECE = 12

/** What a byte is, as bits. The byte 0 stands behind the last one, and is none of them. */
const SPACE = 1
/**
 * This is wider than XML's rule: digits and all bytes above 127 count too. It only finds where a
 * name ends, and `XmlNames` judges the name itself.
 */
const NAME = 2
/** Nothing to look at in a text, or in a value. */
const PLAIN = 4
/**
 * A byte can be several things: a space is SPACE and PLAIN, 1 + 4 = 5, and the letter a is NAME
 * and PLAIN, 6. Tabs and line ends are SPACE alone, so the loops over PLAIN stop at them and a
 * value can note them.
 */
const KINDS = Uint8Array.from({ length: 256 }, (_, byte) => {
  const character = String.fromCharCode(byte)
  return (
    (/[ \t\r\n]/.test(character) ? SPACE : 0) |
    (byte > 127 || /[\w:.-]/.test(character) ? NAME : 0) |
    (byte === 0x20 || (byte > 0x20 && byte < 0x7f && !/[&<>"']/.test(character)) ? PLAIN : 0)
  )
})

/** What a text or value needs before it can be handed on. */
const REFERENCES = 1
const WIDE = 2
const LINE_ENDS = 4

/**
 * Reads the XML of a part while it is unpacked: elements with their namespaces, texts, and where they stand. It
 * judges a text as a whole parser does, and refuses document types. A sheet has millions of elements, so it works
 * on bytes, and makes a text only of what its handler asks for.
 */
export class XmlScanner {
  readonly #label: string
  readonly #handler: XmlScanHandler
  readonly #scan = new Scan()
  /** What has come and isn't read yet, and a zero. */
  #bytes = new Uint8Array(1 << 17)
  /**
   * Counts the bytes in use. The zero stands at this index, and what lies behind it is left over
   * from earlier chunks.
   */
  #length = 0
  /** How much must be there before the piece that is cut off is looked at again. */
  #enough = 0

  /** The label names the part in refusals. */
  constructor(label: string, handler: XmlScanHandler) {
    this.#label = label
    this.#handler = handler
  }

  write(chunk: Uint8Array): void {
    this.#append(chunk)
    // After a look at 1000 bytes that got nowhere, the next one waits until 2000 are there.
    if (this.#length >= this.#enough) this.#read(false)
  }

  /** Goes on at another place of the part. Between both lie whole elements, which nobody gets to see. */
  skipTo(place: number): void {
    // The next chunk is appended behind the bytes that still wait, so its first byte must come out
    // at `place`. With 3 bytes waiting and a place of 1000, the offset becomes 997.
    this.#scan.offset = place - this.#length
  }

  end(): void {
    this.#read(true)
    // Bytes that are left belong to a piece without an end. Without any, the root may still be
    // open or may not have come at all.
    if (this.#length > 0 || !this.#scan.isOver) throw this.#refuse("ends too early")
  }

  #append(chunk: Uint8Array): void {
    const length = this.#length + chunk.length
    // Equal lengths are already too much, since the zero needs a byte of its own. Doubling keeps
    // the copying rare while a long text gathers.
    if (length >= this.#bytes.length) {
      const larger = new Uint8Array(2 * length)
      larger.set(this.#bytes.subarray(0, this.#length))
      this.#bytes = larger
    }
    this.#bytes.set(chunk, this.#length)
    this.#bytes[length] = 0
    this.#length = length
  }

  #read(isLast: boolean): void {
    let read: number
    try {
      read = this.#scan.read(this.#bytes, this.#length, isLast, this.#handler)
    } catch (error) {
      // Whatever else a handler throws goes through unchanged.
      throw error instanceof XmlSyntaxError ? this.#refuse(error.message, error) : error
    }
    // The one byte more takes the zero along to its new place.
    this.#bytes.copyWithin(0, read, this.#length + 1)
    this.#length -= read
    // A piece of any length is then looked at a few times only, and not once for each chunk.
    this.#enough = read > 0 ? 0 : 2 * this.#length
    if (this.#length > MAX_TOKEN_BYTES) throw this.#refuse("has a text that is too long")
  }

  #refuse(problem: string, cause?: unknown): XlsxRefusalError {
    // This is where the piece begins that was being read, not the very byte that is wrong.
    const place = this.#scan.start
    return new XlsxRefusalError("malformed_source", `${this.#label} ${problem} at byte ${place}.`, {
      cause
    })
  }
}

/** Given for what goes on in the next chunk. */
const CUT_OFF = -1

/**
 * The public fields are what a handler sees through `XmlScan`; between two pieces they describe
 * the innermost open element. The private offsets count from the start of the buffer, and hold
 * only until `read` returns, because the bytes are moved then.
 */
class Scan implements XmlScan {
  localName = ""
  namespaceUri = ""
  name = ""
  depth = 0
  start = 0
  end = 0
  isEmpty = false
  isCdata = false
  isOver = false
  /** Of the first byte that is to be read, in the part. */
  offset = 0

  readonly #names = new XmlNames()
  /**
   * The open elements from the root inwards. `#scopes` grows and shrinks with it, and is one
   * longer because OUTERMOST lies at its bottom.
   */
  readonly #open: XmlName[] = []
  readonly #scopes: XmlScope[] = [OUTERMOST]
  #scope = OUTERMOST
  /** Whether the file says that it has another encoding, which is the same for plain letters alone. */
  #isPlain = false

  #bytes = new Uint8Array(0)
  #length = 0
  /**
   * The buffer as a text with one character for each byte, so that byte offsets fit it. It is made
   * when first needed and dropped at each `read`, since the bytes have changed by then.
   */
  #latin: string | undefined

  #textStart = 0
  #textEnd = 0
  #textNeeds = 0
  /** Whatever needs a look at its characters is made at once, or its faults would be found only by those who ask. */
  #checkedText: string | undefined

  /** Counts the tags, so that an attribute's name can tell whether it was in this one. */
  #tag = 0
  /**
   * The arrays below are reused from tag to tag and don't shrink, so only their first
   * `#attributeCount` entries belong to the current one.
   */
  #attributeCount = 0
  readonly #attributeNames: XmlName[] = []
  readonly #valueStarts: number[] = []
  readonly #valueEnds: number[] = []
  readonly #valueNeeds: number[] = []
  readonly #checkedValues: (string | undefined)[] = []

  /** Gives how far it came. */
  read(
    bytes: Uint8Array<ArrayBuffer>,
    length: number,
    isLast: boolean,
    handler: XmlScanHandler
  ): number {
    this.#bytes = bytes
    this.#length = length
    this.#latin = undefined
    let at = 0
    // The offset stays 0 until something has been read, so a start that was cut off is looked at
    // again.
    if (this.offset === 0) {
      at = this.#readStart(isLast)
      if (at === CUT_OFF) return 0
    }
    while (at < length) {
      this.start = this.offset + at
      const next =
        bytes[at] === LESS ? this.#readMarkup(at, handler) : this.#readText(at, handler, isLast)
      if (next === CUT_OFF) break
      at = next
    }
    this.offset += at
    return at
  }

  /** The byte order mark and the declaration. */
  #readStart(isLast: boolean): number {
    const bytes = this.#bytes
    // Nine bytes decide it: three of the byte order mark, five of "<?xml" and the one after them.
    if (!isLast && this.#length < 9) return CUT_OFF
    // UTF-16 begins with FE FF or FF FE, or without a mark has a zero as the second byte of "<"
    // when the low byte comes first.
    const isWide = bytes[0]! >= 0xfe || (this.#length > 1 && bytes[1] === 0)
    if (isWide) fail("uses another encoding than UTF-8")
    const at = bytes[0] === 0xef && bytes[1] === 0xbb && bytes[2] === 0xbf ? 3 : 0
    // The white space tells the declaration from an instruction such as "<?xml-stylesheet", which
    // is left to `#readInstruction`.
    if (!isWrittenAt("<?xml", bytes, at, at + 5) || !(KINDS[bytes[at + 5]!]! & SPACE)) return at
    const end = this.#find("?>", at)
    if (end === CUT_OFF) return isLast ? fail("has a declaration without an end") : CUT_OFF
    const declaration = DECLARATION.exec(decodeUtf8(bytes, at, end))
    if (!declaration) return fail("has a declaration that can't be read")
    // Without an encoding the part counts as UTF-8. The group still has its quotes, which the
    // slice takes off.
    this.#isPlain = !/^utf-?8$/i.test(declaration[1]?.slice(1, -1) ?? "utf-8")
    return end
  }

  #readMarkup(at: number, handler: XmlScanHandler): number {
    // When "<" is the last byte, this is the zero. `#readTag` then finds an empty name at the end
    // and reports it as cut off.
    const next = this.#bytes[at + 1]
    if (next === SLASH) return this.#readEndTag(at, handler)
    if (next === BANG) return this.#readSection(at, handler)
    if (next === QUESTION) return this.#readInstruction(at)
    return this.#readTag(at, handler)
  }

  #readText(from: number, handler: XmlScanHandler, isLast: boolean): number {
    const bytes = this.#bytes
    let at = from
    let needs = 0
    for (;;) {
      while (KINDS[bytes[at]!]! & PLAIN) at++
      const byte = bytes[at]!
      if (byte === LESS) break
      // A zero before the end is a byte of the part itself, and goes on to `#needOf`, which
      // refuses it. A text that reaches the end of the buffer waits for its "<", so that it is
      // handed on in one piece.
      if (byte === 0 && at === this.#length) {
        if (!isLast) return CUT_OFF
        break
      }
      if (byte === GREATER && at - from >= 2 && isWrittenAt("]]", bytes, at - 2, at)) {
        fail("has the end of a CDATA section in a text")
      }
      needs |= this.#needOf(byte)
      at++
    }
    if (this.#open.length === 0) {
      if (!this.#isBlank(from, at)) fail("has a text outside its root")
      return at
    }
    this.#takeText(from, at, needs, handler, at)
    return at
  }

  #takeText(
    start: number,
    end: number,
    needs: number,
    handler: XmlScanHandler,
    next: number
  ): void {
    this.#textStart = start
    this.#textEnd = end
    this.#textNeeds = needs
    this.end = this.offset + next
    // An empty child just before this text would have left it true.
    this.isEmpty = false
    this.#checkedText = needs & (REFERENCES | WIDE) ? this.#textOf(start, end, needs) : undefined
    handler.text?.(this)
  }

  /** What a byte that isn't plain asks for. Fails for those that XML forbids. */
  #needOf(byte: number): number {
    if (byte === 38) return REFERENCES
    if (byte === 13) return LINE_ENDS
    if (byte > 127) return this.#isPlain ? fail("uses another encoding than UTF-8") : WIDE
    // Of the characters below the space only tab and the two line ends are allowed, and 13 has
    // returned above.
    if (byte < 32 && byte !== 9 && byte !== 10) fail("has a character that XML forbids")
    return 0
  }

  #isBlank(start: number, end: number): boolean {
    for (let at = start; at < end; at++) if (!(KINDS[this.#bytes[at]!]! & SPACE)) return false
    return true
  }

  #readEndTag(from: number, handler: XmlScanHandler): number {
    const bytes = this.#bytes
    let at = from + 2
    while (KINDS[bytes[at]!]! & NAME) at++
    const nameEnd = at
    while (KINDS[bytes[at]!]! & SPACE) at++
    if (at === this.#length) return CUT_OFF
    const name = this.#open.at(-1)
    if (bytes[at] !== GREATER || !name) return fail("has an end tag in a wrong place")
    // Bytes and characters match one to one only in plain names. The name é has two bytes and one
    // character, so decoding is tried just where there are more bytes than characters.
    const isSame =
      isWrittenAt(name.name, bytes, from + 2, nameEnd) ||
      (nameEnd - from - 2 > name.name.length && decodeUtf8(bytes, from + 2, nameEnd) === name.name)
    if (!isSame) fail("has an end tag that closes another element")
    this.end = this.offset + at + 1
    this.isEmpty = false
    this.#close(name, handler)
    return at + 1
  }

  #close(name: XmlName, handler: XmlScanHandler): void {
    // A handler finds no attributes in `close`, even for an empty tag, so it must take them in
    // `open`.
    this.#attributeCount = 0
    handler.close?.(this)
    // Only after the handler has seen the closing element does the scan go back to the one around
    // it, whose name the next text is given.
    this.#open.pop()
    this.#scopes.pop()
    this.#scope = this.#scopes.at(-1)!
    this.depth--
    const outer = this.#open.at(-1)
    if (outer) this.#enter(outer)
    else this.isOver = true
  }

  #enter(name: XmlName): void {
    const namespaceUri = namespaceOf(name, this.#scope)
    if (namespaceUri === undefined) fail(`uses the unknown prefix of ${name.name}`)
    this.name = name.name
    this.localName = name.localName
    this.namespaceUri = namespaceUri!
  }

  #readTag(from: number, handler: XmlScanHandler): number {
    const bytes = this.#bytes
    let at = from + 1
    let hash = 0
    // For "row" the codes 114, 111 and 119 give 113114, and `| 0` keeps long names within 32 bits.
    // Attributes use the same sum, because both share one table; with another sum a shared name
    // would miss its slot and be decoded each time.
    while (KINDS[bytes[at]!]! & NAME) hash = (31 * hash + bytes[at++]!) | 0
    // A name that touches the end may go on in the next chunk, so it isn't looked up yet.
    if (at === this.#length) return CUT_OFF
    const name = this.#names.find(bytes, from + 1, at, hash)
    if (!name) return fail("has an element with an impossible name")

    // A tag that is read again after a cut gets a new number. With the old one, its attributes
    // would seem to be there twice.
    const tag = ++this.#tag
    let count = 0
    let prefixedCount = 0
    let hasDeclarations = false
    let byte = bytes[at]!
    while (byte !== GREATER && byte !== SLASH) {
      const before = at
      while (KINDS[byte]! & SPACE) byte = bytes[++at]!
      if (byte === GREATER || byte === SLASH) break
      const start = at
      hash = 0
      while (KINDS[byte]! & NAME) {
        hash = (31 * hash + byte) | 0
        byte = bytes[++at]!
      }
      const nameEnd = at
      while (KINDS[byte]! & SPACE) byte = bytes[++at]!
      if (byte === EQUALS) byte = bytes[++at]!
      else if (at < this.#length) fail("has an attribute without a value")
      while (KINDS[byte]! & SPACE) byte = bytes[++at]!
      // The zero stops each loop above, so this one check serves for a cut in the name, around the
      // equals sign or before the quote. It must come before the next line: in a tag cut just
      // behind a value, `before` equals `start` although a space may follow.
      if (at === this.#length) return CUT_OFF
      if (before === start) fail("has two attributes without a space between them")
      const quote = byte
      if (quote !== QUOTE && quote !== APOSTROPHE) fail("has a value without quotes")
      const valueStart = ++at
      let needs = 0
      for (;;) {
        while (KINDS[bytes[at]!]! & PLAIN) at++
        byte = bytes[at]!
        if (byte === quote) break
        if (at === this.#length) return CUT_OFF
        if (byte === LESS) fail("has a tag within a tag")
        // Unlike in a text, tabs and line feeds matter here, since `#valueOf` turns them into
        // spaces.
        needs |= byte === 9 || byte === 10 ? LINE_ENDS : this.#needOf(byte)
        at++
      }
      const attribute = this.#names.find(bytes, start, nameEnd, hash)
      if (!attribute) return fail("has an attribute with an impossible name")
      if (attribute.tag === tag) fail("has an attribute twice")
      attribute.tag = tag
      if (count === MAX_ATTRIBUTES) fail("has an element with too many attributes")
      if (attribute.prefix !== "") prefixedCount++
      if (attribute.prefix === "xmlns" || attribute.name === "xmlns") hasDeclarations = true
      this.#attributeNames[count] = attribute
      this.#valueStarts[count] = valueStart
      this.#valueEnds[count] = at
      this.#valueNeeds[count] = needs
      this.#checkedValues[count++] =
        needs & (REFERENCES | WIDE) ? this.#valueOf(valueStart, at, needs) : undefined
      byte = bytes[++at]!
    }
    const isEmpty = byte === SLASH
    if (isEmpty) byte = bytes[++at]!
    if (at >= this.#length) return CUT_OFF
    if (byte !== GREATER) fail("has a slash within a tag")
    if (this.isOver) fail("has a second root")
    if (this.depth === MAX_DEPTH) fail("is nested too deeply")

    // Nothing below gives CUT_OFF. The element is entered only now, when its tag is known to be
    // whole.
    this.#attributeCount = count
    // A tag's declarations hold for its own name and attributes too, so they come before `#enter`
    // and `#checkPrefixes`.
    if (hasDeclarations) this.#declare()
    this.#open.push(name)
    // Pushed even when the tag declares nothing, so that `#close` can pop without asking. The
    // scope is then the same object, and names keep what they found in it.
    this.#scopes.push(this.#scope)
    this.depth++
    this.#enter(name)
    if (prefixedCount > 0) this.#checkPrefixes(prefixedCount)
    this.end = this.offset + at + 1
    this.isEmpty = isEmpty
    handler.open?.(this)
    if (isEmpty) this.#close(name, handler)
    return at + 1
  }

  #declare(): void {
    const namespaces = new Map<string, string>()
    for (let index = 0; index < this.#attributeCount; index++) {
      const { name, prefix, localName } = this.#attributeNames[index]!
      if (name !== "xmlns" && prefix !== "xmlns") continue
      // For xmlns="u" this is the empty prefix, for xmlns:r="u" it is r.
      const declared = prefix === "" ? "" : localName
      const namespaceUri = this.#value(index)
      if (!mayDeclare(declared, namespaceUri)) fail(`declares the prefix "${declared}" wrongly`)
      namespaces.set(declared, namespaceUri)
    }
    this.#scope = { namespaces, outer: this.#scope }
  }

  /** Prefixes must be known, and two of them may stand for the same. */
  #checkPrefixes(prefixedCount: number): void {
    const seen = prefixedCount > 1 ? new Set<string>() : undefined
    for (let index = 0; index < this.#attributeCount; index++) {
      const name = this.#attributeNames[index]!
      if (name.prefix === "") continue
      const namespaceUri = namespaceOf(name, this.#scope)
      if (namespaceUri === undefined) fail(`uses the unknown prefix of ${name.name}`)
      // With p and q both standing for u, p:b and q:b both give "u b". A local name has no space,
      // so different pairs can't give the same text.
      const expanded = seen && `${namespaceUri} ${name.localName}`
      if (expanded !== undefined && seen!.has(expanded)) fail("has an attribute twice")
      seen?.add(expanded!)
    }
  }

  #readSection(from: number, handler: XmlScanHandler): number {
    const bytes = this.#bytes
    if (this.#length - from < 4) return CUT_OFF
    if (isWrittenAt("<!--", bytes, from, from + 4)) {
      const end = this.#find("--", from + 4)
      // The two dashes may be the last bytes so far, and the next one decides whether they end the
      // comment.
      if (end === CUT_OFF || end === this.#length) return CUT_OFF
      if (bytes[end] !== GREATER) fail("has two dashes in a comment")
      this.#checkCharacters(from, end)
      return end + 1
    }
    if (this.#length - from < 9) return CUT_OFF
    if (!isWrittenAt("<![CDATA[", bytes, from, from + 9)) {
      fail(bytes[from + 2] === 68 ? "has a document type" : "has a declaration in a wrong place")
    }
    const end = this.#find("]]>", from + 9)
    if (end === CUT_OFF) return CUT_OFF
    if (this.#open.length === 0) fail("has a text outside its root")
    // In a CDATA section "&" is a character like others, so "&amp;" stays as it is written.
    const needs = this.#checkCharacters(from + 9, end - 3) & ~REFERENCES
    this.isCdata = true
    this.#takeText(from + 9, end - 3, needs, handler, end)
    this.isCdata = false
    return end
  }

  #readInstruction(from: number): number {
    // The search starts behind "<?", or the question mark of "<?>" would count for both ends.
    const end = this.#find("?>", from + 2)
    if (end === CUT_OFF) return CUT_OFF
    const [target = ""] = decodeUtf8(this.#bytes, from + 2, end - 2).split(/[ \t\r\n]/, 1)
    // This also refuses a declaration that doesn't stand at the very start, such as one after a
    // space.
    if (!isXmlName(target) || /^xml$/i.test(target)) fail("has an instruction in a wrong place")
    this.#checkCharacters(from, end)
    return end
  }

  /** Just past the mark. */
  #find(mark: string, from: number): number {
    const bytes = this.#bytes
    const first = mark.charCodeAt(0)
    for (let at = bytes.indexOf(first, from); at !== -1; at = bytes.indexOf(first, at + 1)) {
      const end = at + mark.length
      // Bytes left over behind the length can match too, and end here as well.
      if (end > this.#length) return CUT_OFF
      if (isWrittenAt(mark, bytes, at, end)) return end
    }
    return CUT_OFF
  }

  #checkCharacters(start: number, end: number): number {
    let needs = 0
    for (let at = start; at < end; at++) needs |= this.#needOf(this.#bytes[at]!)
    // Called only for its check; the text is thrown away. With WIDE alone, an "&" in a comment or
    // instruction isn't taken for a reference.
    if (needs & WIDE) finish(decodeUtf8(this.#bytes, start, end), WIDE)
    return needs
  }

  attribute(localName: string, namespaceUri = ""): string | undefined {
    const index = this.#indexOf(localName, namespaceUri)
    return index === -1 ? undefined : this.#value(index)
  }

  wholeAttribute(localName: string): number | undefined {
    const index = this.#indexOf(localName, "")
    if (index === -1) return undefined
    return readWhole(this.#bytes, this.#valueStarts[index]!, this.#valueEnds[index]!)
  }

  cellAttribute(localName: string): number | undefined {
    const index = this.#indexOf(localName, "")
    if (index === -1) return undefined
    return readCellPlace(this.#bytes, this.#valueStarts[index]!, this.#valueEnds[index]!)
  }

  attributes(): readonly XmlScanAttribute[] {
    return this.#attributeNames.slice(0, this.#attributeCount).map((attribute, index) => ({
      name: attribute.name,
      localName: attribute.localName,
      namespaceUri: attributeNamespaceOf(attribute, this.#scope)!,
      value: this.#value(index)
    }))
  }

  #indexOf(localName: string, namespaceUri: string): number {
    for (let index = 0; index < this.#attributeCount; index++) {
      const name = this.#attributeNames[index]!
      if (name.localName !== localName) continue
      // A prefix is looked up only when the local name fits. Asked for id without a namespace, it
      // passes over r:id.
      if (attributeNamespaceOf(name, this.#scope) === namespaceUri) return index
    }
    return -1
  }

  #value(index: number): string {
    return (
      this.#checkedValues[index] ??
      this.#valueOf(this.#valueStarts[index]!, this.#valueEnds[index]!, this.#valueNeeds[index]!)
    )
  }

  text(): string {
    return this.#checkedText ?? this.#textOf(this.#textStart, this.#textEnd, this.#textNeeds)
  }

  decimal(): number {
    const end = this.#textEnd
    // A comment, a child or a CDATA section behind the text gives NaN, and so does a buffer that
    // ends right after "<", as the slash isn't there yet.
    const isWhole = this.#bytes[end] === LESS && this.#bytes[end + 1] === SLASH
    return isWhole ? readDecimal(this.#bytes, this.#textStart, end) : NaN
  }

  #textOf(start: number, end: number, needs: number): string {
    if (needs === 0) return this.#piece(start, end)
    const text = decodeUtf8(this.#bytes, start, end)
    // Line ends are replaced before references are decoded, so a carriage return written as &#13;
    // survives.
    return finish(needs & LINE_ENDS ? text.replaceAll(/\r\n?/g, "\n") : text, needs)
  }

  /** In a value, a space stands for each character of white space that isn't written as a reference. */
  #valueOf(start: number, end: number, needs: number): string {
    if (needs === 0) return this.#piece(start, end)
    const text = decodeUtf8(this.#bytes, start, end)
    // "\r\n" is matched first and becomes one space, not two.
    return finish(needs & LINE_ENDS ? text.replaceAll(/\r\n|[\t\r\n]/g, " ") : text, needs)
  }

  #piece(start: number, end: number): string {
    if (end - start > LONGEST_COPIED_PIECE) return decodeUtf8(this.#bytes, start, end)
    // Without needs the bytes are all below 128, where this decoding and UTF-8 agree.
    this.#latin ??= latin.decode(this.#bytes.subarray(0, this.#length))
    return this.#latin.slice(start, end)
  }
}

const latin = new TextDecoder("latin1")

function finish(text: string, needs: number): string {
  // Both characters take three ordinary bytes in UTF-8, so `#needOf` can't see them and they are
  // sought in the decoded text.
  if (needs & WIDE && /[\ufffe\uffff]/.test(text)) fail("has a character that XML forbids")
  if (!(needs & REFERENCES)) return text
  return decodeKnownReferences(text) ?? fail("has a reference that XML doesn't know")
}

/**
 * The version must come first, then the encoding and standalone if they are there; "<?xml
 * encoding='UTF-8'?>" doesn't fit.
 */
const DECLARATION =
  /^<\?xml\s+version\s*=\s*(?:"1\.\d+"|'1\.\d+')(?:\s+encoding\s*=\s*("[A-Za-z][\w.-]*"|'[A-Za-z][\w.-]*'))?(?:\s+standalone\s*=\s*(?:"(?:yes|no)"|'(?:yes|no)'))?\s*\?>$/

/**
 * It knows neither the part nor the place; `#refuse` adds both when the error reaches
 * `XmlScanner`.
 */
function fail(problem: string): never {
  throw new XmlSyntaxError(problem)
}
