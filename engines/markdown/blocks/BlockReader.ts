import { normalizeReferenceLabel } from "../inline/links.ts"
import type { Undecided } from "../inline/undecided.ts"
import type { BlockNode, Root, TableAlignment } from "../MarkdownNode.ts"
import { AtxHeading } from "./AtxHeading.ts"
import { CodeBlock } from "./CodeBlock.ts"
import type { Container } from "./Container.ts"
import {
  BlockquoteContainer,
  FootnoteContainer,
  ItemContainer,
  ListContainer,
  RootContainer
} from "./containers.ts"
import { HtmlBlock } from "./HtmlBlock.ts"
import { InlineContents } from "./InlineContents.ts"
import type { Leaf } from "./Leaf.ts"
import type { ListMarker } from "./lineStarts.ts"
import { MathBlock } from "./MathBlock.ts"
import { Paragraph } from "./Paragraph.ts"
import {
  type BlockStart,
  type ContainerStart,
  type LineStart,
  readLineStart
} from "./readLineStart.ts"
import { Table } from "./Table.ts"

/**
 * Reads the blocks of a growing text line by line, each line once. What has ended is a finished node;
 * only the blocks that are still open are kept: the containers from the root inwards and one leaf in the
 * innermost. A line that is not complete is held until its start tells what it is, then its text flows
 * into the leaf as it comes.
 */
export class BlockReader {
  readonly #contents: InlineContents
  readonly #root = new RootContainer()
  readonly #containers: Container[] = [this.#root]
  #leaf: Leaf | null = null

  /** Offsets of the line that is being read and of the one before it. */
  #lineOffset = 0
  #previousLineOffset = 0
  #held = ""
  /** Tells which text can decide the held line; null when any can. */
  #awaited: Undecided | null = null
  /** The leaf takes what comes of the line. */
  #isFlowing = false
  /** The line before was blank for the open containers from this one on. */
  #blankFrom = Number.POSITIVE_INFINITY

  constructor(options: { gfmExtensions: boolean; mathExtensions: boolean }) {
    this.#contents = new InlineContents(options)
  }

  /** The open leaf, when the text has yet to close it. */
  get leaf(): Leaf | null {
    return this.#leaf
  }

  /** Takes more text of a line that still goes on. */
  append(text: string): void {
    if (this.#isFlowing) this.#leaf?.append(text)
    else {
      this.#held += text
      if (!this.#awaited || this.#awaited.test(text)) this.#startLine(false)
    }
  }

  /** Takes the rest of a line, without its line ending. The next one begins at `nextOffset`. */
  endLine(text: string, nextOffset: number): void {
    if (this.#isFlowing) this.#leaf?.append(text)
    else {
      this.#held += text
      this.#startLine(true)
    }
    if (this.#isFlowing) this.#endLineOfLeaf()
    this.#isFlowing = false
    this.#previousLineOffset = this.#lineOffset
    this.#lineOffset = nextOffset
  }

  /** The tree as it shows while more text may come. */
  preview(): Root {
    this.#contents.read()
    let node: BlockNode | null = this.#leaf?.preview() ?? null
    for (let index = this.#containers.length - 1; index > 0; index--) {
      node = this.#containers[index]?.preview(node) ?? null
    }
    return this.#root.toTree(node)
  }

  /** The tree of the whole text. */
  finish(): Root {
    if (this.#isFlowing || this.#held !== "") this.endLine("", this.#lineOffset)
    this.#closeDownTo(1)
    this.#contents.finish()
    return this.#root.toTree(null)
  }

  #startLine(isComplete: boolean): void {
    const { gfmExtensions, mathExtensions } = this.#contents
    const start = readLineStart(this.#held, isComplete, {
      containers: this.#containers,
      leaf: this.#leaf,
      gfmExtensions,
      mathExtensions
    })
    const isDecided = "block" in start
    // More blanks after others change nothing.
    const isBlankAtEnd = /[ \t]/.test(this.#held.slice(-1))
    this.#awaited = isDecided ? null : (start.awaited ?? (isBlankAtEnd ? /[^ \t]/ : null))
    if (this.#leaf instanceof Paragraph) {
      this.#leaf.underlineDepth = isDecided ? null : start.underlineDepth
    }
    if (!isDecided) return
    this.#held = ""
    this.#apply(start)
  }

  #apply({ kept, opened, block }: LineStart): void {
    if (block.kind === "blank" && opened.length === 0) {
      this.#readBlankLine(kept, block.text)
      return
    }
    if (block.kind === "continuation") this.#continueLeaf(block.text)
    else if (block.kind === "underline") this.#endHeading(block.depth, block.text)
    else if (block.kind === "table") this.#startTable(block.align)
    else {
      this.#closeDownTo(kept)
      for (const container of opened) this.#openContainer(container)
      this.#startBlock(block)
    }
    this.#blankFrom = Number.POSITIVE_INFINITY
  }

  #readBlankLine(kept: number, text: string): void {
    if (this.#leaf instanceof CodeBlock && kept === this.#containers.length) {
      this.#leaf.addBlankLine(text)
    } else this.#closeDownTo(kept)
    // After a quote's marker the line is blank for what stands in the quote only.
    const quote = this.#containers.findLastIndex((open) => open instanceof BlockquoteContainer)
    this.#blankFrom = Math.min(this.#blankFrom, Math.max(quote, 0))
  }

  #continueLeaf(text: string): void {
    this.#leaf?.startLine(text)
    this.#isFlowing = true
  }

  #endHeading(depth: 1 | 2, text: string): void {
    const isHeading = this.#leaf instanceof Paragraph && this.#leaf.closeAsHeading(depth)
    if (isHeading) this.#leaf = null
    else this.#continueLeaf(text)
  }

  /** The last line of the paragraph is the header of a table. */
  #startTable(align: readonly TableAlignment[]): void {
    if (!(this.#leaf instanceof Paragraph)) return
    const { lastLine } = this.#leaf
    this.#leaf.closeBeforeLastLine()
    const table = new Table(this.#innermost, this.#contents, align, this.#previousLineOffset)
    table.startLine(lastLine)
    table.endLine()
    this.#leaf = table
  }

  #startBlock(block: Exclude<BlockStart, { kind: "table" }>): void {
    if (block.kind === "blank" || block.kind === "fenceCloser") return
    const parent = this.#startChild()
    const offset = this.#lineOffset
    switch (block.kind) {
      case "thematicBreak":
        parent.add({ type: "thematicBreak" })
        return
      case "fence":
        this.#leaf = new CodeBlock(parent, block.fence, offset)
        return
      case "heading":
        this.#leaf = new AtxHeading(parent, this.#contents, block.depth, offset)
        break
      case "indentedCode":
        this.#leaf = new CodeBlock(parent, null, offset)
        break
      case "html":
        this.#leaf = new HtmlBlock(parent, block.end, offset)
        break
      case "math":
        this.#leaf = new MathBlock(parent, block.closer, offset)
        break
      default:
        this.#leaf = new Paragraph(parent, this.#contents, offset)
    }
    if (block.kind !== "math" || block.text !== "") this.#continueLeaf(block.text)
  }

  #openContainer(start: ContainerStart): void {
    if (start.kind === "item") {
      const list = this.#openList(start.marker)
      list.startChild(this.#isAfterBlank)
      this.#containers.push(new ItemContainer(list, start.width, start.checked))
      return
    }
    const parent = this.#startChild()
    if (start.kind === "blockquote") {
      this.#containers.push(new BlockquoteContainer(parent))
      return
    }
    const identifier = normalizeReferenceLabel(start.label)
    this.#contents.defineFootnote(identifier, start.label)
    this.#containers.push(new FootnoteContainer(parent, identifier, start.label))
  }

  /** The open list that an item with this marker goes on, or a new one. */
  #openList(marker: ListMarker): ListContainer {
    const open = this.#innermost
    if (open instanceof ListContainer && open.takes(marker)) return open
    const list = new ListContainer(this.#startChild(), marker)
    this.#containers.push(list)
    return list
  }

  /** The container that a new block other than a list item belongs to. */
  #startChild(): Container {
    if (this.#innermost instanceof ListContainer) this.#closeDownTo(this.#containers.length - 1)
    const parent = this.#innermost
    parent.startChild(this.#isAfterBlank)
    return parent
  }

  get #innermost(): Container {
    return this.#containers.at(-1) ?? this.#root
  }

  get #isAfterBlank(): boolean {
    return this.#containers.length > this.#blankFrom
  }

  #endLineOfLeaf(): void {
    const leaf = this.#leaf
    leaf?.endLine()
    if (leaf instanceof Paragraph && leaf.isLoneTag) {
      this.#leaf = new HtmlBlock(this.#innermost, "blank", leaf.startOffset)
      this.#leaf.startLine(leaf.lastLine)
      this.#leaf.endLine()
    }
    const isOver =
      leaf instanceof AtxHeading ||
      ((leaf instanceof HtmlBlock || leaf instanceof MathBlock) && leaf.isEnded)
    if (isOver) this.#closeLeaf()
  }

  #closeDownTo(count: number): void {
    this.#closeLeaf()
    while (this.#containers.length > count) this.#containers.pop()?.close()
  }

  #closeLeaf(): void {
    this.#leaf?.close()
    this.#leaf = null
  }
}
