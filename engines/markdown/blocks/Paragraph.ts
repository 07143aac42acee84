import { isLoneHtmlTag } from "../inline/angles.ts"
import { InlineText } from "../inline/InlineText.ts"
import {
  type Heading,
  type Paragraph as ParagraphNode,
  type PhrasingNode,
  OPEN_NODE_DATA
} from "../MarkdownNode.ts"
import { type NodeList, setChildren } from "../NodeList.ts"
import type { Container } from "./Container.ts"
import { type ReferenceDefinition, parseLinkReferenceDefinition } from "./definitions.ts"
import type { InlineContents } from "./InlineContents.ts"
import type { Leaf } from "./Leaf.ts"

/** A paragraph. It may begin with link definitions, and may turn out to be a heading or a table. */
export class Paragraph implements Leaf {
  readonly startOffset: number
  /** The heading that the next line makes of it if it goes on as it began. */
  underlineDepth: 1 | 2 | null = null
  readonly #parent: Container
  readonly #contents: InlineContents
  /** The text before the last line. */
  #before = ""
  #lastLine = ""
  #isLineOpen = true

  #mayDefine = false
  #isDefining = false
  /** The definition is so long that it is only read again at the end. */
  #isLongDefinition = false
  /** A definition that the next line may still give a title. */
  #openDefinition: ReferenceDefinition | null = null

  #inline: InlineText | undefined
  /** Text that the inline content has not read yet. */
  #unread = ""
  /** Where the last line begins in `#unread` while it may still be the header of a table. */
  #headerStart: number | null = null
  #shown: ParagraphNode | Heading | null = null
  #shownChildren: NodeList<PhrasingNode> | null = null
  #shownDepth: 1 | 2 | null = null

  constructor(parent: Container, contents: InlineContents, startOffset: number) {
    this.#parent = parent
    this.#contents = contents
    this.startOffset = startOffset
  }

  get lastLine(): string {
    return this.#lastLine
  }

  /** Its only line is an HTML tag: that makes an HTML block of it. */
  get isLoneTag(): boolean {
    const line = this.#lastLine
    return line.startsWith("<") && this.#before === "" && isLoneHtmlTag(line)
  }

  startLine(text: string): void {
    const before = this.#text
    if (before === "") this.#mayDefine = text.startsWith("[")
    this.#before = before
    this.#lastLine = ""
    this.#isLineOpen = true
    const mayBeHeader = text.startsWith("|") && this.#contents.gfmExtensions
    this.#headerStart = mayBeHeader ? this.#unread.length : null
    if (before !== "") this.#unread += "\n"
    this.append(text)
  }

  append(text: string): void {
    this.#lastLine += text
    this.#unread += text
    if (this.#lastLine.length > LONGEST_HIDDEN_HEADER) this.#headerStart = null
  }

  endLine(): void {
    this.#isLineOpen = false
    this.#takeDefinitions(false)
  }

  preview(): ParagraphNode | Heading | null {
    this.#takeDefinitions(false)
    if (this.#isDefining) return null
    const end = this.#headerStart ?? this.#unread.length
    this.#inline ??= new InlineText(this.#contents)
    if (end > 0) {
      this.#inline.append(this.#unread.slice(0, end))
      this.#unread = this.#unread.slice(end)
      if (this.#headerStart !== null) this.#headerStart = 0
    }
    const children = this.#inline.preview()
    if (children.length === 0) return null
    const depth = this.underlineDepth
    if (children !== this.#shownChildren || depth !== this.#shownDepth) {
      this.#shownChildren = children
      this.#shownDepth = depth
      const open = { children: [], data: OPEN_NODE_DATA }
      const node: ParagraphNode | Heading =
        depth === null ? { type: "paragraph", ...open } : { type: "heading", depth, ...open }
      this.#shown = setChildren(node, children)
    }
    return this.#shown
  }

  close(): void {
    this.#takeDefinitions(true)
    this.#finish({ type: "paragraph", children: [] })
  }

  /** Finishes it as a heading; false when nothing but definitions stands before the underline. */
  closeAsHeading(depth: 1 | 2): boolean {
    this.#takeDefinitions(true)
    return this.#finish({ type: "heading", depth, children: [] })
  }

  /** Finishes it without its last line. */
  closeBeforeLastLine(): void {
    const isHeaderRead = this.#headerStart === null
    this.#lastLine = this.#before
    this.#before = ""
    if (isHeaderRead) this.#forgetInline()
    else this.#unread = this.#unread.slice(0, this.#headerStart ?? 0)
    this.close()
  }

  get #text(): string {
    return this.#before === "" ? this.#lastLine : `${this.#before}\n${this.#lastLine}`
  }

  #finish(block: ParagraphNode | Heading): boolean {
    const text = this.#text
    if (text === "") return false
    const inline = this.#inline
    if (inline) this.#contents.addShown(this.#parent, block, text, { inline, rest: this.#unread })
    else this.#contents.add(this.#parent, block, text)
    return true
  }

  /** Takes the link definitions that the text begins with, as far as they are complete. */
  #takeDefinitions(isLast: boolean): void {
    if (this.#isLongDefinition && !isLast) return
    this.#isDefining = false
    while (this.#mayDefine) {
      const text = this.#text
      const lines = isLast || this.#isLineOpen ? text : `${text}\n`
      const known = isLast ? lines : lines.slice(0, LONGEST_EARLY_DEFINITION)
      const match = parseLinkReferenceDefinition(known, isLast)
      if (match === "incomplete") {
        this.#isDefining = beginsLikeDefinition.test(known)
        this.#isLongDefinition = known.length === LONGEST_EARLY_DEFINITION
        return
      }
      if (match) {
        const definition = this.#contents.define(match.definition, this.#openDefinition)
        this.#openDefinition = match.isOpen ? definition : null
        if (match.isOpen) {
          this.#isDefining = true
          return
        }
        this.#before = ""
        this.#lastLine = text.slice(match.nextIndex)
        this.#forgetInline()
      }
      this.#mayDefine = match !== null && this.#lastLine.startsWith("[")
    }
  }

  /** The text has changed at its start: it is read again when it is needed. */
  #forgetInline(): void {
    this.#inline = undefined
    this.#unread = this.#text
    this.#headerStart = null
  }
}

/** A line this long is shown, also when it might be the header of a table. */
const LONGEST_HIDDEN_HEADER = 1000

/** A longer definition is read once its paragraph ends, not again and again while it grows. */
const LONGEST_EARLY_DEFINITION = 2000

/** A label that a colon follows, or one that is a number so far, as definitions at the end have it. */
const beginsLikeDefinition = /^\[(?:\d*\]?$|(?:[^\\\]]|\\[^])*\]:)/
