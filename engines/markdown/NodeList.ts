import type { MarkdownNode } from "./MarkdownNode.ts"

/** Longer lists are kept in pages, of which only the last is ever copied. */
const PAGE_SIZE = 250

/** The last nodes of a list and of those that went on from it. Each holds the first few of them. */
interface Page<Node> {
  readonly nodes: Node[]
  /** What the longest of these lists has become, by who maps it. */
  mapped?: Map<object, { readonly from: NodeList<Node>; readonly to: NodeList<Node> }>
}

type AddMapped<Node> = (before: NodeList<Node>, nodes: readonly Node[]) => NodeList<Node> | null

/**
 * A list that never changes. Adding to it gives a new list that shares what stands before. So each tree
 * of a growing text keeps its own children, and none of them costs a copy of all earlier ones.
 */
export class NodeList<Node> {
  readonly length: number
  readonly #page: Page<Node>
  readonly #count: number
  readonly #before: NodeList<Node> | null
  #array: readonly Node[] | null = null

  private constructor(page: Page<Node>, count: number, before: NodeList<Node> | null) {
    this.#page = page
    this.#count = count
    this.#before = before
    this.length = (before ? before.length : 0) + count
  }

  static from<Node>(nodes: readonly Node[]): NodeList<Node> {
    return new NodeList<Node>({ nodes: [] }, 0, null).concat(nodes)
  }

  push(node: Node): NodeList<Node> {
    if (this.#count >= PAGE_SIZE) return this.endWith(node)
    const isOwn = this.#count > 0 && this.#page.nodes.length === this.#count
    const page = isOwn ? this.#page : { nodes: this.#page.nodes.slice(0, this.#count) }
    return new NodeList(page, page.nodes.push(node), this.#before)
  }

  /** The same as `push` for a list that ends there: this one can still grow without a copy. */
  endWith(node: Node): NodeList<Node> {
    return new NodeList({ nodes: [node] }, 1, this)
  }

  concat(nodes: readonly Node[]): NodeList<Node> {
    return nodes.reduce<NodeList<Node>>((list, node) => list.push(node), this)
  }

  /**
   * The list as `add` makes it, which adds some nodes at a time to what has become of those before, or
   * gives nothing when they stay as they are. For the same `mapper`, a list that went on from this one maps
   * only what is new; what nothing changes stays this list.
   */
  map(mapper: object, add: AddMapped<Node>): NodeList<Node> {
    const known = this.#page.mapped?.get(mapper)
    // Not when a node before this page was replaced, nor when this list is shorter.
    const isOurs = known && known.from.#before === this.#before && known.from.#count <= this.#count
    const start = isOurs ? known.from.#count : 0
    if (isOurs && start === this.#count) return known.to
    const before = isOurs
      ? known.to
      : new NodeList(this.#page, 0, this.#before && this.#before.map(mapper, add))
    const nodes = this.#page.nodes.slice(start, this.#count)
    const to = add(before, nodes) ?? this.#after(before, nodes)
    this.#page.mapped ??= new Map()
    this.#page.mapped.set(mapper, { from: this, to })
    return to
  }

  /** `before`, which the first nodes of the last page have become, and the rest of them as they are. */
  #after(before: NodeList<Node>, rest: readonly Node[]): NodeList<Node> {
    const isSame = before.#page === this.#page && before.#count + rest.length === this.#count
    if (!isSame) return before.concat(rest)
    if (before.#before === this.#before) return this
    return new NodeList(this.#page, this.#count, before.#before)
  }

  with(index: number, node: Node): NodeList<Node> {
    const before = this.#before
    if (before && index < before.length) {
      return new NodeList(this.#page, this.#count, before.with(index, node))
    }
    const nodes = this.#page.nodes.slice(0, this.#count)
    nodes[index - this.length + this.#count] = node
    return new NodeList({ nodes }, this.#count, before)
  }

  at(index: number): Node | undefined {
    const before = this.#before
    if (before && index < before.length) return before.at(index)
    return index < this.length ? this.#page.nodes[index - this.length + this.#count] : undefined
  }

  /** Whether both hold the same nodes. Lists of one growing text differ at their end, if at all. */
  equals(other: NodeList<Node>): boolean {
    if (this.length !== other.length) return false
    let [left, right]: [NodeList<Node>, NodeList<Node>] = [this, other]
    let [leftCount, rightCount] = [this.#count, other.#count]
    for (let rest = this.length; rest > 0; rest--) {
      while (leftCount === 0 && left.#before) {
        left = left.#before
        leftCount = left.#count
      }
      while (rightCount === 0 && right.#before) {
        right = right.#before
        rightCount = right.#count
      }
      const isShared = left.#page === right.#page && left.#before === right.#before
      if (isShared && leftCount === rightCount) return true
      if (left.#page.nodes[--leftCount] !== right.#page.nodes[--rightCount]) return false
    }
    return true
  }

  /** The nodes as an array, the same one each time. */
  toArray(): readonly Node[] {
    this.#array ??= this.#before
      ? ([] as Node[]).concat(...this.#getPages())
      : this.#page.nodes.slice(0, this.#count)
    return this.#array
  }

  #getPages(): (readonly Node[])[] {
    const pages = this.#before ? this.#before.#getPages() : []
    pages.push(this.#ownNodes)
    return pages
  }

  /** The last page without what others have added to it. */
  get #ownNodes(): readonly Node[] {
    const { nodes } = this.#page
    return nodes.length === this.#count ? nodes : nodes.slice(0, this.#count)
  }
}

const childList = Symbol("children")
interface LongParent {
  readonly [childList]?: NodeList<MarkdownNode>
}

/** The list behind the children of a node when there are many. */
export function getLongList(node: MarkdownNode): NodeList<MarkdownNode> | undefined {
  return (node as LongParent)[childList]
}

/** A copy of `node` with other children. Those that it has are not read: that would make their array. */
export function withChildren(node: MarkdownNode, list: NodeList<MarkdownNode>): MarkdownNode {
  const copy: Record<string, unknown> = {}
  for (const field of Object.keys(node)) {
    if (field !== "children") copy[field] = node[field as keyof MarkdownNode]
  }
  return setChildren(copy as unknown as MarkdownNode, list)
}

/** The same getter for all nodes, so that they share a hidden class. */
const lazyChildren = {
  configurable: true,
  enumerable: true,
  get(this: LongParent) {
    return this[childList]?.toArray()
  }
}

/**
 * Gives a new node its children. The array of a long list is made when it is first read: to make one for
 * each chunk would cost more the longer the text is.
 */
export function setChildren<Node extends MarkdownNode>(
  node: Node,
  list: NodeList<MarkdownNode>
): Node {
  if (list.length > PAGE_SIZE) {
    Object.defineProperty(node, childList, { value: list })
    Object.defineProperty(node, "children", lazyChildren)
  } else (node as { children?: readonly MarkdownNode[] }).children = list.toArray()
  return node
}
