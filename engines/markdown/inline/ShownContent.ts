import type { MarkdownNode, PhrasingNode } from "../MarkdownNode.ts"
import { getLongList, type NodeList, withChildren } from "../NodeList.ts"
import { areSame } from "../sameNodes.ts"

type Nodes = NodeList<MarkdownNode>

/**
 * Gives the content of a growing text its identity: a node that says the same as the one that was shown in
 * its place is that one, and so is a list of such nodes. Views compare by identity and leave it alone.
 */
export class ShownContent {
  #shown: NodeList<PhrasingNode> | null = null

  /** What is to be shown in place of the last content. */
  show(content: NodeList<PhrasingNode>): NodeList<PhrasingNode> {
    this.#shown = this.#shown
      ? (this.#keepList(this.#shown, content) as NodeList<PhrasingNode>)
      : content
    return this.#shown
  }

  #keepList(shown: Nodes, next: Nodes): Nodes {
    const kept = next.map(this, (before, nodes) => {
      const same = this.#keepAll((index) => shown.at(before.length + index), nodes)
      return same === nodes ? null : before.concat(same)
    })
    return shown.equals(kept) ? shown : kept
  }

  #keepAll(
    shownAt: (index: number) => MarkdownNode | undefined,
    nodes: readonly MarkdownNode[]
  ): readonly MarkdownNode[] {
    const kept = nodes.map((node, index) => this.#keep(shownAt(index), node))
    return kept.some((node, index) => node !== nodes[index]) ? kept : nodes
  }

  #keep(shown: MarkdownNode | undefined, node: MarkdownNode): MarkdownNode {
    if (!shown || shown === node || shown.type !== node.type) return node
    const next = this.#keepChildren(shown, node)
    return haveSameFields(shown, next) ? shown : next
  }

  #keepChildren(shown: MarkdownNode, node: MarkdownNode): MarkdownNode {
    const list = getLongList(node)
    if (list) {
      const shownList = getLongList(shown)
      const kept = shownList ? this.#keepList(shownList, list) : list
      return kept === list ? node : withChildren(node, kept)
    }
    const { children } = node
    const shownChildren = shown.children
    if (!children || !shownChildren || getLongList(shown)) return node
    const kept = this.#keepAll((index) => shownChildren[index], children)
    if (areSame(kept, shownChildren)) return { ...node, children: shownChildren }
    return kept === children ? node : { ...node, children: kept }
  }
}

const comparedFields = ["data", "value", "url", "title", "alt", "identifier", "label"]

/** Whether two nodes of one type say the same. Children that do are the same objects by now. */
function haveSameFields(left: MarkdownNode, right: MarkdownNode): boolean {
  for (const field of comparedFields) {
    if (left[field as keyof MarkdownNode] !== right[field as keyof MarkdownNode]) return false
  }
  const list = getLongList(left)
  return list ? list === getLongList(right) : left.children === right.children
}
