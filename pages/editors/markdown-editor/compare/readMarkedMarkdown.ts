/*
 * Reads a text with change markers as a document, then walks its tree and replaces the markers by
 * marks on the inline nodes between them. Containers are rebuilt from their children, and each
 * block with inline content keeps track of its own running mark.
 */
import { Fragment, type Mark, type Node } from "prosemirror-model"
import { markdownFileSchema } from "../document/markdownFileSchema.ts"
import { readMarkdown } from "../document/readMarkdown.ts"
import { MARKERS } from "./processChangedChunk.ts"

const { added, removed } = markdownFileSchema.marks

const marks = new Map<string, Mark | null>([
  [MARKERS.added.open, added!.create()],
  [MARKERS.removed.open, removed!.create()],
  [MARKERS.added.close, null],
  [MARKERS.removed.close, null]
])

/**
 * The group makes `split` return the markers too, as pieces of their own.
 */
const anyMarker = new RegExp(`(${[...marks.keys()].join("|")})`)

/** The document of a comparison: what stands between two markers is marked, and they are gone. */
export function readMarkedMarkdown(text: string): Node {
  return applyMarkers(readMarkdown(text, { isFileStart: true }).doc)
}

function applyMarkers(node: Node): Node {
  if (!node.inlineContent) {
    return node.isLeaf ? node : node.copy(Fragment.from(node.children.map(applyMarkers)))
  }
  let current: Mark | null = null
  const mark = (child: Node) => (current ? child.mark(current.addToSet(child.marks)) : child)
  const children = node.children.flatMap((child) => {
    if (!child.isText) return [mark(child)]
    let place = 0
    return child.text!.split(anyMarker).flatMap((piece) => {
      const start = place
      place += piece.length
      const changed = marks.get(piece)
      // Undefined is ordinary text and leaves the mark as it is; null is a closing marker and ends
      // it.
      if (changed !== undefined) current = changed
      return piece && changed === undefined ? [mark(child.cut(start, place))] : []
    })
  })
  return node.copy(Fragment.from(children))
}
