import { isIgnoredSelectionContent } from "./ignoredContent.ts"

/** The text of a part of the page, as comments name passages of it. */
export interface RenderedText {
  /** Paragraphs are two line breaks apart. */
  readonly text: string
  /** Those that can be selected, in their order. */
  readonly textNodes: readonly Text[]
  /** Where each begins in the text. */
  readonly nodeStarts: ReadonlyMap<Text, number>
}

export const REVIEW_COMMENT_BLOCK_SELECTOR =
  "p, li, h1, h2, h3, h4, h5, h6, pre, blockquote, th, td, dt, dd, figcaption, summary, .markdown-fenced-code-root, .katex-display"
/** What stands before them and what stands in them or behind them are different paragraphs. */
const STRUCTURAL_BREAK_SELECTOR = "ul, ol, dl, table, hr"

export function buildRenderedText(root: Element): RenderedText {
  const pieces: string[] = []
  const textNodes: Text[] = []
  const nodeStarts = new Map<Text, number>()
  let length = 0
  let lastBlock: Element | null = null
  let isBreakPending = false
  const walker = document.createTreeWalker(root, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    if (node instanceof Element) {
      if (textNodes.length > 0 && node.matches(STRUCTURAL_BREAK_SELECTOR)) isBreakPending = true
      continue
    }
    const textNode = node as Text
    const parent = textNode.parentElement
    if (isIgnoredSelectionContent(parent, root) || isAfterCheckbox(textNode)) continue
    if (isBreakPending || (lastBlock && !lastBlock.contains(textNode))) {
      pieces.push("\n\n")
      length += 2
    }
    nodeStarts.set(textNode, length)
    textNodes.push(textNode)
    pieces.push(textNode.data)
    length += textNode.length
    lastBlock = parent?.closest(REVIEW_COMMENT_BLOCK_SELECTOR) ?? null
    isBreakPending = false
  }
  return { text: pieces.join(""), textNodes, nodeStarts }
}

/** The blank between the box of a task and its words. */
const isAfterCheckbox = ({ data, previousSibling }: Text): boolean =>
  previousSibling instanceof HTMLInputElement &&
  previousSibling.type === "checkbox" &&
  data.trim() === ""

export interface TextPoint {
  readonly node: Text
  readonly offset: number
}

/** A border of a selection, moved into the text that can be selected. */
export function getTextPoint(
  container: Node,
  offset: number,
  side: "start" | "end",
  selectableTextNodes: readonly Text[]
): TextPoint | null {
  const size = container instanceof CharacterData ? container.length : container.childNodes.length
  if (offset < 0 || offset > size) return null
  if (container instanceof Text && findNode(selectableTextNodes, container)) {
    return { node: container, offset }
  }
  const border = document.createRange()
  border.setStart(container, offset)
  const place =
    side === "start"
      ? countWhile(selectableTextNodes, (node) => border.comparePoint(node, 0) < 0)
      : countWhile(selectableTextNodes, (node) => border.comparePoint(node, node.length) <= 0) - 1
  const node = selectableTextNodes[place]
  return node ? { node, offset: side === "start" ? 0 : node.length } : null
}

/** The nodes stand in the order of the page. */
function findNode(nodes: readonly Text[], wanted: Text): boolean {
  const place = countWhile(nodes, (node) => isBefore(node, wanted))
  return nodes[place] === wanted
}

const isBefore = (node: Node, other: Node): boolean =>
  (node.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0

/** How many of the first nodes pass. Once one does not, none behind it does. */
function countWhile(nodes: readonly Text[], passes: (node: Text) => boolean): number {
  let from = 0
  let until = nodes.length
  while (from < until) {
    const middle = (from + until) >> 1
    if (passes(nodes[middle]!)) from = middle + 1
    else until = middle
  }
  return from
}
