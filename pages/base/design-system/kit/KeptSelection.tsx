/*
 * Carries a selection over an update that replaces the nodes of a text. Just before React changes
 * the page, both edges are noted as nodes and as counts of characters; afterwards, if the
 * selection has not survived, the counts are turned back into places in the new nodes. This relies
 * on the characters staying nearly the same while the elements around them change.
 */
import { Component, type ReactNode, type RefObject } from "react"

interface Edge {
  readonly node: Node
  readonly offset: number
  /** Characters before it in the text; none when it lies outside. */
  readonly textOffset: number | null
}

/**
 * Anchor and focus stay apart, so a selection made backwards is also restored backwards.
 */
type Edges = readonly [anchor: Edge, focus: Edge]

export interface KeptSelectionProps {
  readonly text: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/**
 * Selects again what was selected when its text had to be drawn anew, such as in a list that gets a
 * blank line and becomes one of paragraphs.
 */
export class KeptSelection extends Component<KeptSelectionProps> {
  /**
   * Runs after rendering but before the page changes, the last moment at which the old nodes are
   * still in place.
   */
  override getSnapshotBeforeUpdate(): Edges | null {
    const selection = getSelection()
    const element = this.props.text.current
    if (!selection?.rangeCount || selection.isCollapsed || !element) return null
    const { anchorNode, focusNode } = selection
    if (!anchorNode || !focusNode) return null
    const edges: Edges = [
      toEdge(element, anchorNode, selection.anchorOffset),
      toEdge(element, focusNode, selection.focusOffset)
    ]
    // A selection with neither edge in the text is left alone; one that crosses its border is
    // kept.
    return edges.some(({ textOffset }) => textOffset !== null) ? edges : null
  }

  override componentDidUpdate(_props: unknown, _state: unknown, edges: Edges | null): void {
    const selection = getSelection()
    const element = this.props.text.current
    if (!edges || !selection || !element) return
    const [anchor, focus] = edges
    const isKept =
      selection.anchorNode === anchor.node &&
      selection.anchorOffset === anchor.offset &&
      selection.focusNode === focus.node &&
      selection.focusOffset === focus.offset
    // React has reused the nodes, so there is nothing to restore.
    if (isKept) return
    const [anchorNode, anchorOffset] = toPlace(element, anchor)
    const [focusNode, focusOffset] = toPlace(element, focus)
    selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset)
  }

  override render(): ReactNode {
    return this.props.children
  }
}

function toEdge(element: HTMLElement, node: Node, offset: number): Edge {
  if (!element.contains(node)) return { node, offset, textOffset: null }
  // A range's string has only the characters of text nodes. In `<p>ab</p><p>cd</p>` the place
  // after "c" counts 3, without anything for the paragraphs.
  const before = document.createRange()
  before.setStart(element, 0)
  before.setEnd(node, offset)
  return { node, offset, textOffset: before.toString().length }
}

function toPlace(element: HTMLElement, { node, offset, textOffset }: Edge): [Node, number] {
  // An edge outside the text keeps its old node.
  if (textOffset === null) return [node, offset]
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  let rest = textOffset
  for (let text = texts.nextNode(); text instanceof Text; text = texts.nextNode()) {
    // For 3 in "ab" and "cd": 3 is more than 2, so 1 is left and lands after "c". A count of 2
    // fits already and lands at the end of "ab", not before "c".
    if (rest <= text.length) return [text, rest]
    rest -= text.length
  }
  // The text has become shorter than the count, or has no text nodes: the edge goes to its very
  // end.
  return [element, element.childNodes.length]
}
