import type { MarkdownNode } from "./MarkdownNode.ts"

/** Longer lists are kept in pages, of which only the last is ever copied. */
const PAGE_SIZE = 250

/**
 * A list that never changes. Adding to it gives a new list that shares what stands before. So each tree
 * of a growing text keeps its own children, and none of them costs a copy of all earlier ones.
 */
export class NodeList<Node> {
  readonly length: number
  /** Lists that went on from here may have added to it: only the first `#count` entries are ours. */
  readonly #page: Node[]
  readonly #count: number
  readonly #before: NodeList<Node> | null
  #array: readonly Node[] | null = null

  private constructor(page: Node[], count: number, before: NodeList<Node> | null) {
    this.#page = page
    this.#count = count
    this.#before = before
    this.length = (before ? before.length : 0) + count
  }

  static from<Node>(nodes: readonly Node[]): NodeList<Node> {
    let list = new NodeList<Node>([], 0, null)
    for (const node of nodes) list = list.push(node)
    return list
  }

  push(node: Node): NodeList<Node> {
    if (this.#count === PAGE_SIZE) return new NodeList([node], 1, this)
    const isOwn = this.#count > 0 && this.#page.length === this.#count
    const page = isOwn ? this.#page : this.#page.slice(0, this.#count)
    return new NodeList(page, page.push(node), this.#before)
  }

  /** The same as `push` for a list that ends there: this one can still grow without a copy. */
  endWith(node: Node): NodeList<Node> {
    return new NodeList([node], 1, this)
  }

  /** These nodes and a page of others. */
  withPage(page: readonly Node[]): NodeList<Node> {
    return new NodeList([...page], page.length, this)
  }

  /**
   * The list as `addPage` makes it, which adds each page to what has become of those before. With the same
   * `cache`, a list that went on from this one maps only what is new; what nothing changes stays this list.
   */
  mapPages(
    cache: WeakMap<NodeList<Node>, NodeList<Node>>,
    addPage: (before: NodeList<Node>, page: readonly Node[]) => NodeList<Node> | null
  ): NodeList<Node> {
    const known = cache.get(this)
    if (known) return known
    const before = this.#before && this.#before.mapPages(cache, addPage)
    const changed = addPage(before ?? NodeList.from<Node>([]), this.#ownNodes)
    const isSame = before === this.#before
    const mapped = changed ?? (isSame ? this : new NodeList(this.#page, this.#count, before))
    cache.set(this, mapped)
    return mapped
  }

  with(index: number, node: Node): NodeList<Node> {
    const before = this.#before
    if (before && index < before.length) {
      return new NodeList(this.#page, this.#count, before.with(index, node))
    }
    const page = this.#page.slice(0, this.#count)
    page[index - this.length + this.#count] = node
    return new NodeList(page, this.#count, before)
  }

  at(index: number): Node | undefined {
    const before = this.#before
    if (before && index < before.length) return before.at(index)
    return index < this.length ? this.#page[index - this.length + this.#count] : undefined
  }

  /** Whether this list went on from `other`. */
  startsWith(other: NodeList<Node>): boolean {
    const before = this.#before
    if (before && other.length <= before.length) return before.startsWith(other)
    return other.length <= this.length && this.#page === other.#page
  }

  /** Whether both hold the same nodes. Lists of one growing text differ at their end, if at all. */
  equals(other: NodeList<Node>): boolean {
    if (this === other) return true
    const last = this.length - 1
    if (last !== other.length - 1 || this.at(last) !== other.at(last)) return false
    if (this.#count !== other.#count) {
      const others = other.toArray()
      return this.toArray().every((node, index) => node === others[index])
    }
    for (let index = 0; index < this.#count; index++) {
      if (this.#page[index] !== other.#page[index]) return false
    }
    return !this.#before || !other.#before || this.#before.equals(other.#before)
  }

  /** The nodes as an array, the same one each time. */
  toArray(): readonly Node[] {
    this.#array ??= this.#before
      ? ([] as Node[]).concat(...this.#getPages())
      : this.#page.slice(0, this.#count)
    return this.#array
  }

  #getPages(): (readonly Node[])[] {
    const pages = this.#before ? this.#before.#getPages() : []
    pages.push(this.#ownNodes)
    return pages
  }

  /** The last page without what others have added to it. */
  get #ownNodes(): readonly Node[] {
    const isWhole = this.#page.length === this.#count
    return isWhole ? this.#page : this.#page.slice(0, this.#count)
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
