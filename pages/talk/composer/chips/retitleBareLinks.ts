import { Fragment, type Node } from "prosemirror-model"

/** The document with the names of pages in place of addresses that link to themselves. */
export function retitleBareLinks(node: Node, titles: ReadonlyMap<string, string>): Node {
  if (node.isLeaf) return node
  const children = node.children.map((child) => {
    if (!child.isText) return retitleBareLinks(child, titles)
    const link = child.marks.find(({ type }) => type.name === "link")
    const title = link?.attrs.href === child.text ? titles.get(child.text ?? "") : undefined
    return title ? node.type.schema.text(title, child.marks) : child
  })
  return node.copy(Fragment.fromArray(children))
}
