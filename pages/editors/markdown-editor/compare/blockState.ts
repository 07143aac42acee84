/** What a line of markdown stands in, as far as earlier lines decide it. */
export interface MarkdownBlockState {
  readonly inCodeBlock: boolean
  readonly fenceChar: string | null
  /** 0 outside of code. */
  readonly fenceLength: number
  readonly inMathBlock: boolean
  readonly inTableBlock: boolean
  readonly htmlBlockDepth: number
  readonly inFrontMatter: boolean
  readonly frontMatterDone: boolean
  /** How many lines were seen. */
  readonly lineIndex: number
}

export const initialBlockState: MarkdownBlockState = {
  inCodeBlock: false,
  fenceChar: null,
  fenceLength: 0,
  inMathBlock: false,
  inTableBlock: false,
  htmlBlockDepth: 0,
  inFrontMatter: false,
  frontMatterDone: false,
  lineIndex: 0
}

/** Also in a list or a quote. */
const fencePattern = /^[\s>]*(?:(?:[-+*]|\d{1,9}[.)])\s+)?(`{3,}(?!.*`)|~{3,})(.*)$/

export function updateFenceStateForLine(
  state: MarkdownBlockState,
  line: string
): MarkdownBlockState {
  const [, fence = "", info = ""] = fencePattern.exec(line) ?? []
  if (!fence) return state
  if (!state.inCodeBlock) {
    return { ...state, inCodeBlock: true, fenceChar: fence[0]!, fenceLength: fence.length }
  }
  const isEnd = fence[0] === state.fenceChar && fence.length >= state.fenceLength && !info.trim()
  return isEnd ? { ...state, inCodeBlock: false, fenceChar: null, fenceLength: 0 } : state
}

function updateMathBlockState(state: MarkdownBlockState, line: string): MarkdownBlockState {
  if (state.inCodeBlock) return state
  const text = line.trim()
  const isEdge = state.inMathBlock ? text.endsWith("$$") : /^\$\$(?!.+\$\$$)/.test(text)
  return isEdge ? { ...state, inMathBlock: !state.inMathBlock } : state
}

const tableRowPattern = /^\s*\|.*\|\s*$|^\s*:?-+:?\s*(?:\|\s*:?-+:?\s*)+$/

export function updateTableBlockState(state: MarkdownBlockState, line: string): MarkdownBlockState {
  if (state.inCodeBlock) return state
  const inTableBlock = tableRowPattern.test(line)
  return inTableBlock === state.inTableBlock ? state : { ...state, inTableBlock }
}

/** Elements that stand by themselves. Others are text. */
const blockElement =
  "(?:address|article|aside|blockquote|center|details|div|dl|figure|footer|form|h[1-6]|header|main|nav|ol|p|picture|pre|section|summary|table|ul|video)"
const htmlOpeningPattern = new RegExp(`^\\s*<${blockElement}(?:\\s[^>]*)?>`, "i")
const htmlClosingPattern = new RegExp(`</${blockElement}\\s*>\\s*$`, "i")

export function updateHtmlBlockState(state: MarkdownBlockState, line: string): MarkdownBlockState {
  if (state.inCodeBlock) return state
  const opened = state.htmlBlockDepth + (htmlOpeningPattern.test(line) ? 1 : 0)
  const htmlBlockDepth = Math.max(0, opened - (htmlClosingPattern.test(line) ? 1 : 0))
  return { ...state, htmlBlockDepth }
}

export function updateFrontMatterState(
  state: MarkdownBlockState,
  line: string
): MarkdownBlockState {
  const next = { ...state, lineIndex: state.lineIndex + 1 }
  const { inFrontMatter } = state
  if (state.inCodeBlock || state.frontMatterDone) return next
  if (line.trimEnd() !== "---") {
    const isDone = !inFrontMatter || !line.trim()
    return isDone ? { ...next, inFrontMatter: false, frontMatterDone: true } : next
  }
  if (inFrontMatter) return { ...next, inFrontMatter: false, frontMatterDone: true }
  return state.lineIndex === 0 ? { ...next, inFrontMatter: true } : next
}

/** The state behind a line, which is given without its line end. */
export function updateBlockState(state: MarkdownBlockState, line: string): MarkdownBlockState {
  const counted = updateFrontMatterState(state, line)
  // What looks like a fence or a table in front matter or a formula is none.
  if (state.inFrontMatter || counted.inFrontMatter) return counted
  if (state.inMathBlock) return updateMathBlockState(counted, line)
  const updates = [
    updateFenceStateForLine,
    updateMathBlockState,
    updateTableBlockState,
    updateHtmlBlockState
  ]
  return updates.reduce((current, update) => update(current, line), counted)
}

/** Marks in or beside such a line would break the block that it belongs to. */
export function isProtectedLine(
  prevState: MarkdownBlockState,
  nextState: MarkdownBlockState
): boolean {
  return [prevState, nextState].some(
    ({ inCodeBlock, inMathBlock, inFrontMatter, inTableBlock, htmlBlockDepth }) =>
      inCodeBlock || inMathBlock || inFrontMatter || inTableBlock || htmlBlockDepth > 0
  )
}
