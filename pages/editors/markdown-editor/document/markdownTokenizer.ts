import createMarkdownIt, {
  type MarkdownIt,
  type StateBlock,
  type StateCore,
  type StateInline,
  type Token
} from "markdown-it"
import { parseDollarInlineMath } from "#engines/markdown/index.ts"
import { findFrontMatterEnd } from "../paste/findFrontMatterEnd.ts"

/** What one reading knows beside its text. */
export interface ReadingContext {
  /** The links that definitions in the file name. */
  references?: Record<string, unknown>
  /** The text begins where the file does, so it may begin with front matter. */
  readonly isFileStart?: boolean
  /** First line of each top-level block, and the one behind its last. */
  blocks?: (readonly [start: number, end: number])[]
  /** From here no line closes a formula. */
  formulasEnd?: { readonly from: number; readonly until: number }
}

/** What is nested deeper is not read any more. */
const DEEPEST_BLOCK = 90

/** Reads a file into tokens. Each top-level block becomes one node, in the order of `blocks`. */
export const markdownTokenizer = createTokenizer()

function createTokenizer(): MarkdownIt {
  const tokenizer = createMarkdownIt({ html: true, linkify: false, typographer: false })
  // Addresses stay as they are written. The schema draws no link to an unsafe one.
  tokenizer.validateLink = () => true
  tokenizer.normalizeLink = (url) => url
  tokenizer.block.ruler.before("table", "front_matter", readFrontMatter)
  tokenizer.block.ruler.before("fence", "math_display", readDisplayMath, {
    alt: ["paragraph", "reference", "blockquote", "list"]
  })
  tokenizer.block.ruler.before("reference", "note", readNote)
  tokenizer.inline.ruler.after("escape", "math_inline", readInlineMath)
  tokenizer.core.ruler.push("inline_html", readInlineHtml)
  tokenizer.core.ruler.push("tasks", readTasks)
  tokenizer.core.ruler.push("source_blocks", keepSourceBlocks)
  return tokenizer
}

const contextOf = ({ env }: { readonly env: object }) => env as ReadingContext

function readFrontMatter(
  state: StateBlock,
  startLine: number,
  _endLine: number,
  isSilent: boolean
): boolean {
  const isStart = startLine === 0 && state.level === 0 && contextOf(state).isFileStart
  if (!isStart || isSilent || !state.src.startsWith("---")) return false
  const lines = state.src.split("\n")
  const end = findFrontMatterEnd(lines)
  if (end === null) return false
  pushSource(state, lines.slice(0, end + 1).join("\n")).map = [0, end + 1]
  state.line = end + 1
  return true
}

function readDisplayMath(
  state: StateBlock,
  startLine: number,
  endLine: number,
  isSilent: boolean
): boolean {
  const first = lineAt(state, startLine)
  if (!first.startsWith("$$") || state.sCount[startLine]! - state.blkIndent >= 4) return false
  const isOneLine = first.length > 4 && first.endsWith("$$")
  const end = isOneLine ? startLine : findMathEnd(state, startLine, endLine)
  if (end === null) return false
  if (isSilent) return true
  const inner = isOneLine ? "" : state.getLines(startLine + 1, end, state.blkIndent, false)
  const edges = isOneLine ? [first.slice(2, -2)] : [first.slice(2), lineAt(state, end).slice(0, -2)]
  const token = state.push("math_display", "math", 0)
  token.content = [edges[0], inner, edges[1]].filter((part) => part?.trim()).join("\n")
  token.map = [startLine, end + 1]
  state.line = end + 1
  return true
}

function findMathEnd(state: StateBlock, startLine: number, endLine: number): number | null {
  const context = contextOf(state)
  const known = context.formulasEnd
  if (known && startLine > known.from && endLine <= known.until) return null
  for (let line = startLine + 1; line < endLine; line++) {
    // The list or quote ends here.
    if (!state.isEmpty(line) && state.sCount[line]! < state.blkIndent) return null
    if (lineAt(state, line).endsWith("$$")) return line
  }
  context.formulasEnd = { from: startLine, until: endLine }
  return null
}

/** A paragraph of its own, though a note of one word looks like the definition of a link. */
function readNote(
  state: StateBlock,
  startLine: number,
  endLine: number,
  isSilent: boolean
): boolean {
  const isNote = (line: number) => /^\[\^[^\]\s]+\]:/.test(lineAt(state, line))
  if (isSilent || !isNote(startLine)) return false
  let end = startLine + 1
  while (end < endLine && !state.isEmpty(end) && !isNote(end)) end++
  state.push("paragraph_open", "p", 1).map = [startLine, end]
  const text = state.push("inline", "", 0)
  text.content = state.getLines(startLine, end, state.blkIndent, false).trim()
  text.map = [startLine, end]
  text.children = []
  state.push("paragraph_close", "p", -1)
  state.line = end
  return true
}

function lineAt(state: StateBlock, line: number): string {
  return state.src.slice(state.bMarks[line]! + state.tShift[line]!, state.eMarks[line]).trimEnd()
}

function readInlineMath(state: StateInline, isSilent: boolean): boolean {
  if (state.src[state.pos] !== "$") return false
  const math = parseDollarInlineMath(state.src, state.pos)
  if (typeof math === "string" || math.nextIndex > state.posMax) return false
  if (!isSilent) state.push("math_inline", "math", 0).content = math.node.value
  state.pos = math.nextIndex
  return true
}

/** HTML that the editor knows: line breaks, and `<u>` with its end. */
function readInlineHtml({ tokens }: StateCore): void {
  for (const { children } of tokens) {
    const open: Token[] = []
    for (const token of children ?? []) {
      if (token.type !== "html_inline") continue
      if (/^<br\s*\/?>$/i.test(token.content)) {
        token.type = "hardbreak"
        token.markup = token.content
      } else if (token.content === "<u>") open.push(token)
      else if (token.content === "</u>") {
        const start = open.pop()
        if (!start) continue
        start.type = "underline_open"
        token.type = "underline_close"
      }
    }
  }
}

function readTasks({ tokens }: StateCore): void {
  tokens.forEach((token, index) => {
    if (token.type !== "list_item_open" || tokens[index + 1]?.type !== "paragraph_open") return
    const { content = "", children } = tokens[index + 2] ?? {}
    const sign = /^\[([ xX])\](?:\s|$)/.exec(content)
    const text = children?.[0]
    if (!sign || !text) return
    token.meta = { checked: sign[1] !== " " }
    text.content = text.content.slice(sign[0].length)
  })
}

/** Whatever would get lost on its way through the editor becomes a block of source. */
function keepSourceBlocks(state: StateCore): void {
  const lines = state.src.split("\n")
  const isFilled = (line: number) => /\S/.test(lines[line]!)
  const tokens: Token[] = []
  const blocks: [number, number][] = []
  let read = 0

  const keepSource = (start: number, end: number) => {
    const token = new state.Token("source_block", "", 0)
    token.content = lines.slice(start, end).join("\n")
    tokens.push(token)
    blocks.push([start, end])
  }
  /** Definitions of links leave no token. */
  const keepUnread = (end: number) => {
    while (read < end) {
      const start = read++
      if (!isFilled(start)) continue
      while (read < end && isFilled(read)) read++
      keepSource(start, read)
    }
  }

  for (let index = 0; index < state.tokens.length;) {
    const first = state.tokens[index]!
    let next = index + 1
    if (first.nesting === 1) while (state.tokens[next - 1]!.level > 0 || next === index + 1) next++
    const [start, mappedEnd] = first.map!
    let end = Math.min(mappedEnd, lines.length)
    while (end > start + 1 && !isFilled(end - 1)) end--
    keepUnread(start)
    const block = state.tokens.slice(index, next)
    if (isLossy(block, lines.slice(start, end))) keepSource(start, end)
    else {
      tokens.push(...block)
      blocks.push([start, end])
    }
    read = end
    index = next
  }
  keepUnread(lines.length)
  state.tokens = tokens
  contextOf(state).blocks = blocks
}

/** Definitions inside of lists and quotes leave no token, what is nested too deep neither. */
function isLossy(block: readonly Token[], lines: readonly string[]): boolean {
  const isContainer = /^(?:bullet_list|ordered_list|blockquote)_open$/.test(block[0]!.type)
  return (
    isContainer &&
    (lines.some((line) => /^[\s>*+-]*(?:\d+[.)]\s*)?\[[^\]^][^\]]*\]:\s*\S/.test(line)) ||
      block.some(({ level }) => level > DEEPEST_BLOCK))
  )
}

function pushSource(state: StateBlock, content: string): Token {
  const token = state.push("source_block", "", 0)
  token.content = content
  return token
}
