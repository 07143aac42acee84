/*
 * Walks down a fragment and puts link marks on the addresses in its texts. linkify and linkifyNode
 * call each other for nested content, and unchanged nodes are handed back as they are, so
 * comparing identity is enough to know whether a parent must be copied.
 */
import { Fragment, type Node } from "prosemirror-model"
import { findPlainAbsoluteUris, sanitizeMarkdownUrl } from "#engines/markdown/index.ts"

/** Makes links of the addresses that stand in the text. What does not change stays the same object. */
export function linkify(fragment: Fragment): Fragment {
  let isChanged = false
  const children = fragment.content.flatMap((child) => {
    const linked = linkifyNode(child)
    isChanged ||= linked.length !== 1 || linked[0] !== child
    return linked
  })
  return isChanged ? Fragment.fromArray(children) : fragment
}

function linkifyNode(node: Node): readonly Node[] {
  if (node.isText) return linkifyTextNode(node)
  const { link } = node.type.schema.marks
  if (node.isLeaf || (node.isTextblock && !node.type.allowsMarkType(link!))) return [node]
  const content = linkify(node.content)
  return [content === node.content ? node : node.copy(content)]
}

export function linkifyTextNode(node: Node): readonly Node[] {
  const { link, code } = node.type.schema.marks
  const text = node.text ?? ""
  if (link!.isInSet(node.marks) || code!.isInSet(node.marks)) return [node]
  const pieces: Node[] = []
  let end = 0
  for (const uri of findPlainAbsoluteUris(text)) {
    const href = sanitizeMarkdownUrl(uri.url)
    // A refused address leaves `end` where it was, so its characters go into the next plain piece.
    if (href === null) continue
    if (uri.start > end) pieces.push(node.cut(end, uri.start))
    pieces.push(node.cut(uri.start, uri.end).mark(link!.create({ href }).addToSet(node.marks)))
    end = uri.end
  }
  if (end === 0) return [node]
  if (end < text.length) pieces.push(node.cut(end))
  return pieces
}
