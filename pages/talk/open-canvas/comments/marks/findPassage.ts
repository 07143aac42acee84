import type { Node } from "prosemirror-model"
import type { TextPassage } from "../../../composer/index.ts"
import { findReviewCommentAnchorIndex } from "../../../passages/index.ts"

/** A text as comments know it, and where each piece of it stands in the document. */
export interface ReadText {
  readonly text: string
  /** In their order. */
  readonly pieces: readonly TextPiece[]
}

/** `start` counts in the text, `position` and `size` in the document: an emoji is smaller there than its name. */
interface TextPiece {
  readonly start: number
  readonly position: number
  readonly size: number
}

export interface DocumentRange {
  readonly from: number
  readonly to: number
}

/** Reads all of a document at once: for several comments that is done once. */
export function readText(doc: Node): ReadText {
  const pieces: TextPiece[] = []
  let text = ""
  let isFirst = true
  doc.descendants((node, position) => {
    if (node.isTextblock) {
      if (!isFirst) text += "\n\n"
      isFirst = false
    }
    if (!node.isLeaf) return
    pieces.push({ start: text.length, position, size: node.nodeSize })
    text += node.text ?? node.type.spec.leafText?.(node) ?? ""
  })
  return { text, pieces }
}

/** Null for a passage that is gone, and for one that could be either of two. */
export function findPassage(
  { text, pieces }: ReadText,
  passage: TextPassage
): DocumentRange | null {
  const start = findReviewCommentAnchorIndex(text, passage)
  if (start === null) return null
  const last = start + passage.selectedText.length - 1
  const positionOf = (place: number): number | null => {
    const piece = pieces.findLast((piece) => piece.start <= place)
    return piece ? piece.position + Math.min(place - piece.start, piece.size - 1) : null
  }
  const [from, end] = [positionOf(start), positionOf(last)]
  return from === null || end === null ? null : { from, to: end + 1 }
}
