import { BlockReader } from "./blocks/BlockReader.ts"
import { isHighSurrogate } from "./inline/characters.ts"
import type { Root } from "./MarkdownNode.ts"
import {
  type MarkdownTransform,
  type MarkdownTransformPlan,
  applyTransformPlan,
  createMarkdownTransformPlan
} from "./transforms/transformPlan.ts"

export interface ParseOptions {
  /** Tables, strikethrough, bare addresses, tasks and footnotes. */
  readonly gfmExtensions?: boolean
  readonly mathExtensions?: boolean
}

/** One growing text and what the parser keeps of it from step to step. */
export interface ParserState {
  /** The text received so far. */
  source: string
  /** The text is complete. Set it, then parse once more. */
  finalized: boolean
  /** What the next parse reads. */
  unread: string
  /** Offset of `unread` in the source. */
  unreadOffset: number
  reader: BlockReader
}

export interface ParseResult {
  readonly ast: Root
  readonly diagnostics: readonly ParseDiagnostic[]
}

/** A block that the text has not closed yet. */
export interface ParseDiagnostic {
  readonly code: "unfinished-input"
  readonly message: string
  readonly offset: number
}

export function createInitialParserState(options: ParseOptions = {}): ParserState {
  const { gfmExtensions = true, mathExtensions = true } = options
  const reader = new BlockReader({ gfmExtensions, mathExtensions })
  return { source: "", finalized: false, unread: "", unreadOffset: 0, reader }
}

/** Adds `chunk` to the text. A caller that has the whole new text already gives it as `nextSource`. */
export function appendSource(state: ParserState, chunk: string, nextSource?: string): ParserState {
  if (chunk === "") return state
  if (state.finalized) throw new Error("Cannot append source after finalization.")
  state.source = nextSource ?? state.source + chunk
  state.unread += chunk
  return state
}

/** Reads what was appended since the last parse and gives the tree of the text so far. */
export function parseSource(
  state: ParserState,
  plan: MarkdownTransformPlan | null = null
): ParseResult {
  const { reader, finalized } = state
  readLines(state)
  const diagnostics = buildDiagnostics(reader)
  const ast = finalized ? reader.finish() : reader.preview()
  return { ast: applyTransformPlan(ast, plan), diagnostics }
}

/** The tree of a text that is complete. */
export function parseMarkdown(
  text: string,
  options: ParseOptions & { readonly unstable_transforms?: readonly MarkdownTransform[] } = {}
): Root {
  const state = appendSource(createInitialParserState(options), text)
  state.finalized = true
  return parseSource(state, createMarkdownTransformPlan(options.unstable_transforms)).ast
}

/** Frees what a finished text no longer needs. */
export function compactFinalizedState(state: ParserState): void {
  if (state.finalized) Object.assign(state, createInitialParserState(), { finalized: true })
}

function readLines(state: ParserState): void {
  const { reader, finalized, unreadOffset } = state
  const text = state.unread.replaceAll("\0", "\ufffd")
  const end = finalized || !isCut(text) ? text.length : text.length - 1
  const hasCarriageReturn = text.includes("\r")
  let index = 0
  while (index < end) {
    const lineEnd = findLineEnd(text, index, hasCarriageReturn)
    if (lineEnd >= end) {
      reader.append(text.slice(index, end))
      break
    }
    const nextIndex = lineEnd + (text.startsWith("\r\n", lineEnd) ? 2 : 1)
    reader.endLine(text.slice(index, lineEnd), unreadOffset + nextIndex)
    index = nextIndex
  }
  state.unread = text.slice(end)
  state.unreadOffset += end
}

/** The last code unit belongs to a pair of which the second half is still to come. */
function isCut(text: string): boolean {
  return text.endsWith("\r") || isHighSurrogate(text.charCodeAt(text.length - 1))
}

function findLineEnd(text: string, startIndex: number, hasCarriageReturn: boolean): number {
  if (!hasCarriageReturn) {
    const lineFeed = text.indexOf("\n", startIndex)
    return lineFeed < 0 ? text.length : lineFeed
  }
  let index = startIndex
  while (index < text.length && !/[\r\n]/.test(text.charAt(index))) index++
  return index
}

const NO_DIAGNOSTICS: readonly ParseDiagnostic[] = []

function buildDiagnostics({ leaf }: BlockReader): readonly ParseDiagnostic[] {
  if (!leaf?.unfinishedKind) return NO_DIAGNOSTICS
  const message = `Input is still unfinished around the trailing ${leaf.unfinishedKind}.`
  return [{ code: "unfinished-input", message, offset: leaf.startOffset }]
}
