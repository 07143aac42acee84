import type { PhrasingNode } from "../MarkdownNode.ts"
import type { NodeList } from "../NodeList.ts"
import { skipSpacesBefore } from "../spaces.ts"
import { parseAngleInlineWithStatus } from "./angles.ts"
import { isAsciiPunctuation } from "./characters.ts"
import { awaitCodeSpan, endOfRun, OpenCodeSpan, parseCodeSpan } from "./codeSpans.ts"
import { getDelimiterRun } from "./delimiterRuns.ts"
import { mayBecomeCharacterReference, readCharacterReference } from "./escapes.ts"
import { parseParenthesizedInlineMath, scanDollarMath } from "./inlineMath.ts"
import { type Bracket, LinkBuilder } from "./LinkBuilder.ts"
import {
  type LinkDestination,
  normalizeReferenceLabel,
  parseLinkResource,
  parseReferenceLabelToken
} from "./links.ts"
import {
  findLiteralAutolinkEnd,
  findLiteralAutolinkStart,
  literalAutolinkTerminator,
  LONGEST_LOCAL_PART,
  parseAutolinkLiteral
} from "./literalAutolinks.ts"
import { MissingClosers } from "./MissingClosers.ts"
import { ShownContent } from "./ShownContent.ts"
import { type Undecided, isUndecided } from "./undecided.ts"
import { addUnfinished } from "./unfinished.ts"

export interface InlineContext {
  /** Strikethrough and bare addresses. */
  readonly gfmExtensions: boolean
  readonly mathExtensions: boolean
  /** Looks up a normalized label. A footnote's label begins with "^". */
  readonly findDefinition: (label: string) => { url: string; title: string | null } | undefined
  readonly findFootnote: (label: string) => { identifier: string; label: string } | undefined
}

/**
 * The inline content of one paragraph, heading or table cell, while its text grows. What is decided
 * goes to the builder and is read no more. Only the last word and a construct that the text so far
 * does not decide stay behind; they are read again with the next piece.
 */
export class InlineText {
  readonly #context: InlineContext
  readonly #content = new LinkBuilder()
  #labels: Set<string> | null = null
  /** A dollar before words stayed text; the one that closes them is text too. */
  #isInProse = false

  /** The text that is still needed; it begins at `#offset` of the whole. */
  #text = ""
  #offset = 0
  /** Plain text from here to `#index` is not in the content yet. */
  #from = 0
  #index = 0
  #isLast = false
  /** Tells which text can decide the construct at `#index`; null when any can. */
  #awaited: Undecided | null = null
  /** What came since. */
  #later = ""
  /** Closers that do not come in the rest of the text. */
  #missing: MissingClosers | null = null
  /** The end of the last word that was looked at for addresses. */
  #wordEnd = 0

  readonly #identity = new ShownContent()
  #shown: NodeList<PhrasingNode> | null = null
  #hasChanged = true

  constructor(context: InlineContext) {
    this.#context = context
  }

  /** The normalized labels that the text refers to, whether they are defined or not. */
  get labels(): ReadonlySet<string> | null {
    return this.#labels
  }

  /** Text that follows after a space changes nothing of what was read, and the other way round. */
  get isSettled(): boolean {
    return this.#index === this.#text.length && !this.#isInProse && this.#content.isSettled
  }

  append(text: string): void {
    const code = this.#openCode
    this.#later += text
    if (!this.#awaited || this.#awaited.test(text)) this.#read(false)
    // Nothing is shown of spaces at the end, of an open address, and of backticks that may close code.
    else if (/^[\]`]?$/.test(this.#text.charAt(this.#index)) && this.#openCode === code) return
    this.#hasChanged = true
  }

  /** The children of the text when it ends after `rest`. */
  finish(rest: string): NodeList<PhrasingNode> {
    this.#later += rest
    this.#read(true)
    return this.#identity.show(this.#content.finish())
  }

  /** The children to show while more text may come: what is open is closed ahead or held back. */
  preview(): NodeList<PhrasingNode> {
    if (!this.#hasChanged && this.#shown) return this.#shown
    this.#hasChanged = false
    const isAddressOpen = this.#text.startsWith("](", this.#index)
    const rest = {
      text: this.#text,
      from: this.#from,
      index: this.#index,
      later: this.#later,
      code: this.#openCode
    }
    const children = this.#content.preview(
      this.#offset + this.#index,
      isAddressOpen,
      (content, isInBrackets) => addUnfinished(content, { ...rest, isInBrackets })
    )
    this.#shown = this.#identity.show(children)
    return this.#shown
  }

  /** What stands in a code span whose end is awaited. */
  get #openCode(): string {
    return this.#awaited instanceof OpenCodeSpan ? this.#awaited.value : ""
  }

  #read(isLast: boolean): void {
    const kept = Math.max(0, Math.min(this.#from - 2, this.#labelStart()))
    const text = this.#text.slice(kept) + this.#later
    this.#text = text
    this.#offset += kept
    this.#from -= kept
    this.#index = this.#from
    this.#isLast = isLast
    this.#awaited = null
    this.#later = ""
    this.#missing = null
    this.#wordEnd = 0
    do {
      while (this.#index < text.length && !isSpecial(text.charCodeAt(this.#index))) this.#index++
    } while (this.#index < text.length && this.#readConstruct(text, this.#index))

    if (isLast) this.#flush(endOfText(text))
    else this.#flush(this.#lastWordStart())
  }

  /** Where the text begins that a reference may need as its label. */
  #labelStart(): number {
    const { bracket } = this.#content
    const start = bracket ? bracket.start - this.#offset : this.#from
    return start < this.#from - LONGEST_LABEL_SOURCE ? this.#from : start
  }

  /** What follows may still make an address of the last word, or a line break of the last spaces. */
  #lastWordStart(): number {
    const text = this.#text
    let start = this.#index
    const wordEnd = skipSpacesBefore(text, start, this.#from)
    if (start === text.length && wordEnd < start) {
      this.#awaited = /[^ \t]/
      return wordEnd
    }
    const earliest = Math.max(this.#from, start - LONGEST_LOCAL_PART - 1)
    while (start > earliest && text.charCodeAt(start - 1) > 32) start--
    return start
  }

  /** Reads what begins at `index`; false when the text ends before it is decided. */
  #readConstruct(text: string, index: number): boolean {
    const { gfmExtensions, mathExtensions } = this.#context
    switch (text.charCodeAt(index)) {
      case 10: // line feed
        return this.#readLineEnding(text, index)
      case 92: // \
        return this.#readBackslash(text, index)
      case 96: // `
        return this.#readCodeSpan(text, index)
      case 60: // <
        return this.#readAngle(text, index)
      case 38: // &
        return this.#readCharacterReference(text, index)
      case 33: // !
        if (index + 1 === text.length && !this.#isLast) return false
        if (text.charAt(index + 1) !== "[") return this.#skip(index + 1)
        return this.#readFootnote(text, index + 1) ?? this.#openBracket(index, index + 2, true)
      case 91: // [
        return this.#readFootnote(text, index) ?? this.#openBracket(index, index + 1, false)
      case 93: // ]
        return this.#closeBracket(text, index)
      case 42: // *
      case 95: // _
        return this.#readRun(text, index)
      case 126: // ~
        return gfmExtensions ? this.#readRun(text, index) : this.#skip(index + 1)
      case 36: // $
        return mathExtensions ? this.#readDollar(text, index) : this.#skip(index + 1)
      default:
        return gfmExtensions ? this.#readAutolink(text, index) : this.#skip(index + 1)
    }
  }

  /** Leaves the text up to `end` plain. */
  #skip(end: number): true {
    this.#index = end
    return true
  }

  /** Leaves the text up to `end` plain and settles it: it will not be read again. */
  #settle(end: number): true {
    this.#flush(end)
    return this.#skip(end)
  }

  #flush(end: number): void {
    if (end <= this.#from) return
    this.#content.addText(this.#text.slice(this.#from, end))
    this.#from = end
  }

  /** Adds `node` in place of the text from `start` to `end`. */
  #addNode(start: number, end: number, node: PhrasingNode): true {
    this.#flush(start)
    if (node.type === "link") this.#content.addNode(node, this.#text.slice(start, end))
    else this.#content.addNode(node)
    return this.#goOnAt(end)
  }

  /** The text up to `end` is in the content, in whatever form. */
  #goOnAt(end: number): true {
    this.#from = end
    this.#index = end
    return true
  }

  #readLineEnding(text: string, index: number): true {
    this.#isInProse = false
    const end = skipSpacesBefore(text, index, this.#from)
    this.#flush(end)
    if (text.endsWith("  ", index)) {
      return this.#addNode(end, index + 1, { type: "break" })
    }
    this.#from = index
    return this.#skip(index + 1)
  }

  #readBackslash(text: string, index: number): boolean {
    const next = text.charCodeAt(index + 1)
    if (index + 1 === text.length) return this.#isLast && this.#skip(index + 1)
    if (next === 10) return this.#addNode(index, index + 2, { type: "break" })
    if (next === 40 && this.#context.mathExtensions) {
      const math = parseParenthesizedInlineMath(text, index, this.#isLast, this.#missingClosers)
      if (typeof math === "object") {
        if ("node" in math) return this.#addNode(index, math.nextIndex, math.node)
        return this.#awaitCode(math.openCodeIndex)
      }
      if (math === "unresolved" && !this.#isLast) return false
    }
    if (!isAsciiPunctuation(next)) return this.#skip(index + 1)
    this.#flush(index)
    this.#from = index + 1
    return this.#settle(index + 2)
  }

  #readCodeSpan(text: string, index: number): boolean {
    const span = parseCodeSpan(text, index, this.#missingClosers)
    if (span && (span.nextIndex < text.length || this.#isLast)) {
      return this.#addNode(index, span.nextIndex, { type: "inlineCode", value: span.value })
    }
    return this.#isLast ? this.#settle(endOfRun(text, index, 96)) : this.#awaitCode(index)
  }

  #awaitCode(index: number): false {
    this.#awaited = awaitCodeSpan(this.#text, index)
    return false
  }

  get #missingClosers(): MissingClosers {
    this.#missing ??= new MissingClosers()
    return this.#missing
  }

  #readAngle(text: string, index: number): boolean {
    const angle = parseAngleInlineWithStatus(text, index, this.#missingClosers)
    if (angle === null) return this.#settle(index + 1)
    if (!isUndecided(angle)) return this.#addNode(index, angle.nextIndex, angle.node)
    if (this.#isLast) return this.#settle(index + 1)
    this.#awaited = angle
    return false
  }

  #readCharacterReference(text: string, index: number): boolean {
    const reference = readCharacterReference(text, index)
    if (!reference) {
      return (this.#isLast || !mayBecomeCharacterReference(text, index)) && this.#skip(index + 1)
    }
    this.#flush(index)
    this.#content.addText(reference.text)
    return this.#goOnAt(reference.endIndex)
  }

  #readRun(text: string, index: number): boolean {
    const code = text.charCodeAt(index)
    const end = endOfRun(text, index, code)
    if (end === text.length && !this.#isLast) {
      this.#awaited = new RegExp(`[^${text.charAt(index)}]`)
      return false
    }
    const run = getDelimiterRun(text, index, end)
    if (!run.canOpen && !run.canClose) return this.#skip(end)
    this.#flush(index)
    this.#content.addRun(run)
    return this.#goOnAt(end)
  }

  #readDollar(text: string, index: number): boolean {
    if (this.#isInProse) {
      if (index + 1 === text.length && !this.#isLast) return false
      this.#isInProse = false
      if (!/\s/.test(text.charAt(index - 1)) && !/\d/.test(text.charAt(index + 1))) {
        return this.#settle(index + 1)
      }
    }
    const math = scanDollarMath(text, index, this.#isLast, this.#missingClosers)
    if (math === "none") return this.#settle(index + 1)
    if (math === "unresolved") return this.#isLast && this.#settle(index + 1)
    if (math !== "prose" && "openCodeIndex" in math) return this.#awaitCode(math.openCodeIndex)
    if (math !== "prose" && "node" in math) {
      if (math.nextIndex === text.length && !this.#isLast) return false
      return this.#addNode(index, math.nextIndex, math.node)
    }
    this.#isInProse = true
    return this.#settle(index + 1)
  }

  #readAutolink(text: string, index: number): boolean {
    if (findLiteralAutolinkStart(text, index, this.#from) === null) return this.#skip(index + 1)
    if (this.#wordEnd <= index) this.#wordEnd = findLiteralAutolinkEnd(text, index)
    if (!this.#isLast && this.#wordEnd === text.length) {
      this.#awaited = literalAutolinkTerminator
      return false
    }
    const link = parseAutolinkLiteral(text, index, this.#from, this.#wordEnd)
    return link ? this.#addNode(link.startIndex, link.nextIndex, link.node) : this.#skip(index + 1)
  }

  /** A reference to a known footnote, whatever its label holds. Undefined: a bracket like others. */
  #readFootnote(text: string, index: number): boolean | undefined {
    if (index + 1 === text.length) return this.#isLast ? undefined : false
    if (text.charAt(index + 1) !== "^") return undefined
    const rest = text.slice(index + 2, index + 2 + LONGEST_LABEL_SOURCE)
    const length = rest.indexOf("]")
    if (length < 0) return this.#isLast || rest.length === LONGEST_LABEL_SOURCE ? undefined : false
    const label = `^${normalizeReferenceLabel(rest.slice(0, length))}`
    this.#refersTo(label)
    const definition = this.#context.findFootnote(label)
    if (!definition) return undefined
    return this.#addNode(index, index + length + 3, { type: "footnoteReference", ...definition })
  }

  #refersTo(label: string): void {
    this.#labels ??= new Set()
    this.#labels.add(label)
  }

  #openBracket(index: number, end: number, isImage: boolean): true {
    if (!this.#content.canOpen) return this.#skip(end)
    this.#flush(index)
    this.#content.open(this.#offset + end, isImage)
    return this.#goOnAt(end)
  }

  #closeBracket(text: string, index: number): boolean {
    const { bracket } = this.#content
    if (!bracket) return this.#skip(index + 1)
    if (index + 1 === text.length && !this.#isLast) return false
    const isActive = this.#content.isActive(bracket)
    const target = isActive ? this.#readLinkTarget(text, index, bracket) : null
    if (target && isUndecided(target)) {
      this.#awaited = target
      return false
    }
    this.#flush(index)
    if (target) {
      this.#content.closeAsLink(bracket, target, this.#offset + target.nextIndex)
      return this.#goOnAt(target.nextIndex)
    }
    this.#flush(index + 1)
    this.#content.closeAsText()
    return this.#goOnAt(index + 1)
  }

  /** What makes a link of the brackets that close at `index`: an address or a defined label. */
  #readLinkTarget(
    text: string,
    index: number,
    bracket: Bracket
  ): LinkDestination | Undecided | null {
    const next = text.charAt(index + 1)
    if (next === "(") {
      const resource = parseLinkResource(text, index + 1, this.#missingClosers)
      if (resource && !(this.#isLast && isUndecided(resource))) return resource
    }
    const token = next === "[" ? parseReferenceLabelToken(text, index + 1) : undefined
    if (token === null) return null
    if (token && isUndecided(token)) return this.#isLast ? null : token
    const label = token?.label || this.#getOwnLabel(text, index, bracket)
    const normalized = normalizeReferenceLabel(label)
    if (normalized === "") return null
    this.#refersTo(normalized)
    const definition = this.#context.findDefinition(normalized)
    return definition ? { ...definition, nextIndex: token?.nextIndex ?? index + 1 } : null
  }

  /** The text of the brackets that close at `index`, when it may name a definition itself. */
  #getOwnLabel(text: string, index: number, bracket: Bracket): string {
    const length = this.#offset + index - bracket.start
    const canRefer = length <= LONGEST_LABEL_SOURCE && !this.#content.hasInner(bracket)
    return canRefer ? text.slice(index - length, index) : ""
  }
}

/** A label of a thousand characters can be this long, each of them escaped. */
const LONGEST_LABEL_SOURCE = 2000

const specialCharacters = new Set("\n\\`<&![]*_~$:.@")
const specialCodes = Uint8Array.from({ length: 128 }, (_, code) =>
  specialCharacters.has(String.fromCharCode(code)) ? 1 : 0
)

function isSpecial(code: number): boolean {
  return code < 128 && specialCodes[code] === 1
}

function endOfText(text: string): number {
  let end = text.length
  while (end > 0 && /[ \t\n]/.test(text.charAt(end - 1))) end--
  return end
}
