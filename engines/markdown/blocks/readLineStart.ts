import { endOfRun } from "../inline/codeSpans.ts"
import type { Undecided } from "../inline/undecided.ts"
import type { TableAlignment } from "../MarkdownNode.ts"
import { isBlank, skipSpaces } from "../spaces.ts"
import { CodeBlock } from "./CodeBlock.ts"
import type { Container } from "./Container.ts"
import { BlockquoteContainer, FootnoteContainer, ItemContainer } from "./containers.ts"
import { type Fence, isFenceCloser, parseFence } from "./fences.ts"
import { HtmlBlock } from "./HtmlBlock.ts"
import { type HtmlBlockEnd, getHtmlBlockEnd, mayBecomeHtmlBlock } from "./htmlBlocks.ts"
import type { Leaf } from "./Leaf.ts"
import { LineCursor } from "./LineCursor.ts"
import {
  type ListMarker,
  isAmbiguousStandaloneOpenParagraphText,
  isThematicBreak,
  parseListMarker,
  parseSetextUnderlineMarker,
  parseTaskListMarker
} from "./lineStarts.ts"
import { type MathOpener, MathBlock, awaitMathOpener, parseMathOpener } from "./MathBlock.ts"
import { Paragraph } from "./Paragraph.ts"
import { Table } from "./Table.ts"
import { getTableCells, parseTableDelimiterRow } from "./tableRows.ts"

/** The blocks that are open before a line, from the root inwards. */
export interface OpenBlocks {
  readonly containers: readonly Container[]
  readonly leaf: Leaf | null
  readonly gfmExtensions: boolean
  readonly mathExtensions: boolean
}

/** What a line turns out to be. */
export interface LineStart {
  /** How many of the open containers go on. */
  readonly kept: number
  /** The containers that begin on the line, from the outside. */
  readonly opened: readonly ContainerStart[]
  readonly block: BlockStart
}

/** More of the line could still change what it is. */
export interface UndecidedLine {
  /** Only text that this matches can decide it. */
  readonly awaited: Undecided | null
  /** The line so far makes a heading of the paragraph before it. */
  readonly underlineDepth: 1 | 2 | null
}

export type ContainerStart =
  | { readonly kind: "blockquote" }
  | {
      readonly kind: "item"
      readonly marker: ListMarker
      readonly width: number
      readonly checked: boolean | null
    }
  | { readonly kind: "footnote"; readonly label: string }

export type BlockStart =
  /** `text` is what an indented code block keeps of the line. */
  | { readonly kind: "blank"; readonly text: string }
  /** The open leaf takes the line. */
  | { readonly kind: "continuation"; readonly text: string }
  | { readonly kind: "fenceCloser" }
  | { readonly kind: "underline"; readonly depth: 1 | 2; readonly text: string }
  | { readonly kind: "table"; readonly align: readonly TableAlignment[] }
  | { readonly kind: "thematicBreak" }
  | { readonly kind: "heading"; readonly depth: number; readonly text: string }
  | { readonly kind: "fence"; readonly fence: Fence }
  | { readonly kind: "indentedCode"; readonly text: string }
  | { readonly kind: "html"; readonly end: HtmlBlockEnd; readonly text: string }
  | ({ readonly kind: "math" } & MathOpener)
  | { readonly kind: "paragraph"; readonly text: string }

/** Containers nest this deep. Markers beyond are text, so that a line of them costs little. */
const MAX_CONTAINER_DEPTH = 32

/**
 * Tells what the line `text` is, and changes nothing. A line that still grows is decided as soon as no
 * further character could make something else of it.
 */
export function readLineStart(
  text: string,
  isComplete: boolean,
  open: OpenBlocks
): LineStart | UndecidedLine {
  const line = new LineCursor(text, isComplete)
  const kept = takeKeptContainers(line, open)
  if (line.isBlank && !isComplete) return undecided(/[^ \t]/)
  const isWhole = kept === open.containers.length
  const leafLine = isWhole ? readLineOfLeaf(line, open.leaf) : null
  if (leafLine) return "awaited" in leafLine ? leafLine : { kept, opened: [], block: leafLine }

  const opened: ContainerStart[] = []
  for (;;) {
    if (line.isBlank) {
      return isComplete ? { kept, opened, block: { kind: "blank", text: "" } } : undecided(/[^ \t]/)
    }
    const isFirst = opened.length === 0
    const paragraph = isFirst && open.leaf instanceof Paragraph ? open.leaf : null
    const canNest = kept + opened.length < MAX_CONTAINER_DEPTH
    const start =
      (paragraph && isWhole ? readParagraphEnd(line, paragraph, open) : null) ??
      readBlockStart(line, open, paragraph !== null) ??
      (canNest ? readContainerStart(line, open, paragraph !== null && isWhole) : null)
    if (start === null) return readText(line, open, kept, opened)
    if ("awaited" in start) return start
    if (!isContainerStart(start)) return { kept, opened, block: start }
    opened.push(start)
    if (start.kind === "item" && start.checked !== null && !line.isBlank) {
      return { kept, opened, block: { kind: "paragraph", text: line.content } }
    }
  }
}

/** Takes the markers of the open containers that go on, and counts them. */
function takeKeptContainers(line: LineCursor, { containers, leaf }: OpenBlocks): number {
  let kept = 1
  for (; kept < containers.length; kept++) {
    const container = containers[kept]
    if (container instanceof BlockquoteContainer) {
      if (line.indent > 3 || line.nextCode !== 62) break
      line.takeMarker(1)
      line.takeIndent(1)
    } else if (container instanceof ItemContainer) {
      // An item may begin with one blank line only.
      const isEmpty = container.isEmpty && !leaf && kept === containers.length - 1
      if (line.isBlank ? isEmpty : line.indent < container.width) break
      line.takeIndent(container.width)
    } else if (container instanceof FootnoteContainer) {
      if (!line.isBlank && line.indent < 4) break
      line.takeIndent(4)
    }
  }
  return kept
}

/** What the line is for a leaf that takes lines as they are; none when it does not take this one. */
function readLineOfLeaf(line: LineCursor, leaf: Leaf | null): BlockStart | UndecidedLine | null {
  if (leaf instanceof CodeBlock && leaf.fence) {
    const { fence } = leaf
    if (line.indent < 4) {
      const isCloser = isFenceCloser(line.content, fence)
      if (isCloser && line.isComplete) return { kind: "fenceCloser" }
      const isRun = endOfRun(line.content, 0, fence.marker.charCodeAt(0)) === line.content.length
      if (!line.isComplete && (isCloser || isRun)) {
        return undecided(!isRun ? /[^ \t]/ : fence.marker === "~" ? /[^~]/ : /[^`]/)
      }
    }
    line.takeIndent(fence.indent)
    return { kind: "continuation", text: line.rest }
  }
  if (leaf instanceof CodeBlock) {
    if (!line.isBlank && line.indent < 4) return null
    line.takeIndent(4)
    return { kind: line.isBlank ? "blank" : "continuation", text: line.rest }
  }
  const isRaw = leaf instanceof MathBlock || leaf instanceof HtmlBlock
  if (!isRaw || (line.isBlank && leaf instanceof HtmlBlock && leaf.end === "blank")) return null
  return { kind: "continuation", text: line.rest }
}

/** The line that turns the paragraph before it into a heading or a table. */
function readParagraphEnd(
  line: LineCursor,
  paragraph: Paragraph,
  { gfmExtensions }: OpenBlocks
): BlockStart | UndecidedLine | null {
  const { content, isComplete } = line
  if (line.indent > 3 || !/^[=|:-]/.test(content)) return null
  if (gfmExtensions && !content.startsWith("=") && paragraph.lastLine.includes("|")) {
    const align = parseTableDelimiterRow(content)
    if (align?.length === getTableCells(paragraph.lastLine).length && isComplete) {
      return { kind: "table", align }
    }
    if (!isComplete && /^[|:\- \t]*$/.test(content)) return undecided(/[^|:\- \t]/)
  }
  const depth = parseSetextUnderlineMarker(content)
  if (depth === null) return null
  if (isComplete) return { kind: "underline", depth, text: content }
  // One marker is enough, but fewer than three are more often the beginning of something else.
  if (!/^(?:={3}|-{3})/.test(content)) return undecided(null)
  return undecided(/[ \t]$/.test(content) ? /[^ \t]/ : depth === 1 ? /[^=]/ : /[^-]/, depth)
}

function readBlockStart(
  line: LineCursor,
  { mathExtensions }: OpenBlocks,
  isInParagraph: boolean
): BlockStart | UndecidedLine | null {
  const { content, isComplete } = line
  if (line.indent > 3) {
    if (isInParagraph) return null
    line.takeIndent(4)
    return { kind: "indentedCode", text: line.rest }
  }
  switch (line.nextCode) {
    case 35: {
      // #
      const depth = endOfRun(content, 0, 35)
      const textStart = skipSpaces(content, depth)
      const isText = textStart < content.length
      if (depth > 6 || (isText && textStart === depth)) return null
      if (!isText && !isComplete) return undecided(null)
      return { kind: "heading", depth, text: content.slice(textStart) }
    }
    case 96: // `
    case 126: {
      // ~
      if (!isComplete && endOfRun(content, 0, line.nextCode) === content.length) {
        return undecided(line.nextCode === 96 ? /[^`]/ : /[^~]/)
      }
      const fence = parseFence(content, line.indent)
      if (!fence) return null
      return isComplete ? { kind: "fence", fence } : undecided(fence.marker === "~" ? NOTHING : /`/)
    }
    case 36: // $
    case 92: // \
      return mathExtensions ? readMathStart(line) : null
    case 60: {
      // <
      if (!isComplete && mayBecomeHtmlBlock(content)) return undecided(null)
      const end = getHtmlBlockEnd(content)
      return end && { kind: "html", end, text: line.rest }
    }
    case 42: // *
    case 45: // -
    case 95: // _
      if (isThematicBreak(content) && isComplete) return { kind: "thematicBreak" }
      if (!isComplete && /^(?:[* \t]+|[- \t]+|[_ \t]+)$/.test(content)) {
        return undecided(new RegExp(`[^${content.charAt(0)} \\t]`))
      }
  }
  return null
}

function readMathStart({ content, isComplete }: LineCursor): BlockStart | UndecidedLine | null {
  const awaited = isComplete ? null : awaitMathOpener(content)
  if (awaited) return undecided(awaited)
  const opener = parseMathOpener(content)
  return opener && { kind: "math", ...opener }
}

function readContainerStart(
  line: LineCursor,
  open: OpenBlocks,
  interruptsParagraph: boolean
): ContainerStart | UndecidedLine | null {
  const { content, isComplete } = line
  if (line.indent > 3) return null
  if (line.nextCode === 62) {
    line.takeMarker(1)
    line.takeIndent(1)
    return { kind: "blockquote" }
  }
  if (content.startsWith("[")) {
    return open.gfmExtensions && !interruptsParagraph ? readFootnoteStart(line) : null
  }
  if (!isComplete && /^\d{1,9}[.)]?$/.test(content)) return undecided(null)
  const marker = parseListMarker(content)
  if (!marker) return null
  const isEmpty = isBlank(content, marker.length)
  if (isEmpty && !isComplete) return undecided(/[^ \t]/)
  const isBare = isEmpty || (marker.start !== null && marker.start !== 1)
  return interruptsParagraph && isBare ? null : readItemStart(line, marker, open.gfmExtensions)
}

function readFootnoteStart(line: LineCursor): ContainerStart | UndecidedLine | null {
  const { content, isComplete } = line
  if (!isComplete && /^\[(?:\^[^\]]{0,1000}\]?)?$/.test(content)) return undecided(null)
  const label = /^\[\^([^\]]{1,1000})\]:/.exec(content)?.[1]
  if (label === undefined || isBlank(label)) return null
  line.takeMarker(label.length + 4)
  line.takeIndent(line.indent)
  return { kind: "footnote", label }
}

function readItemStart(
  line: LineCursor,
  marker: ListMarker,
  gfmExtensions: boolean
): ContainerStart | UndecidedLine {
  const { indent } = line
  line.takeMarker(marker.length)
  // With five spaces or more, the item begins with indented code after the first of them.
  const spaces = line.isBlank || line.indent > 4 ? 1 : line.indent
  const width = indent + marker.length + spaces
  line.takeIndent(spaces)
  if (!line.isComplete && gfmExtensions && /^\[(?:[ xX]\]?[ \t]*)?$/.test(line.content)) {
    return undecided(null)
  }
  const task = gfmExtensions ? parseTaskListMarker(line.content) : null
  if (task) line.takeMarker(3)
  return { kind: "item", marker, width, checked: task && task.checked }
}

/** The line begins with plain text: it goes on with what is open, or begins a paragraph. */
function readText(
  line: LineCursor,
  { containers, leaf }: OpenBlocks,
  kept: number,
  opened: readonly ContainerStart[]
): LineStart | UndecidedLine {
  const text = line.content
  if (!line.isComplete && isAmbiguousStandaloneOpenParagraphText(text)) return undecided(null)
  const isContinued =
    opened.length === 0 &&
    // A paragraph takes text also when the containers around it do not go on.
    (leaf instanceof Paragraph || (leaf instanceof Table && kept === containers.length))
  return isContinued
    ? { kept: containers.length, opened, block: { kind: "continuation", text } }
    : { kept, opened, block: { kind: "paragraph", text } }
}

function isContainerStart(start: BlockStart | ContainerStart): start is ContainerStart {
  return start.kind === "blockquote" || start.kind === "item" || start.kind === "footnote"
}

const NOTHING = /(?!)/

function undecided(awaited: Undecided | null, underlineDepth: 1 | 2 | null = null): UndecidedLine {
  return { awaited, underlineDepth }
}
