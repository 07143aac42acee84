import { Fragment, type Node } from "prosemirror-model"
import { CUSTOM_EMOJI_NODE_NAME } from "./composerSchema.ts"

/** The document with emojis as the shortcodes that they stand for, as it is kept and sent. */
export function emojisToText(node: Node): Node {
  if (node.type.name === CUSTOM_EMOJI_NODE_NAME) {
    return node.type.schema.text(`:${node.attrs.shortcode}:`, node.marks)
  }
  if (node.isLeaf) return node
  const children = node.children.map(emojisToText)
  const isSame = children.every((child, index) => child === node.child(index))
  // `from` joins the shortcode with the text around it.
  return isSame ? node : node.copy(Fragment.fromArray(children))
}
