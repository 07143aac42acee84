/*
 * Builds the nodes for the blocks that hold other blocks, from the root down to list items. Each
 * class supplies an empty node in `build()`, marked as open while the block is. Lists and items
 * also track blank lines and empty items, as these decide what is spread and what a preview shows.
 * An item expects `startChild()` before `add()`, and passes a separation on to its list.
 */
import {
  type Blockquote,
  type BlockNode,
  type FootnoteDefinition,
  type List,
  type ListItem,
  type Root,
  OPEN_NODE_DATA
} from "../MarkdownNode.ts"
import type { NodeList } from "../NodeList.ts"
import { Container } from "./Container.ts"
import type { ListMarker } from "./lineStarts.ts"

export class RootContainer extends Container {
  constructor() {
    super(null)
  }

  /** The tree, with the outermost block that is still open. */
  toTree(openChild: BlockNode | null): Root {
    return this.preview(openChild) as unknown as Root
  }

  /**
   * Unlike the other containers, the root gets no open mark.
   */
  protected build(): BlockNode {
    const root: Root = { type: "root", children: [] }
    return root as unknown as BlockNode
  }
}

export class BlockquoteContainer extends Container {
  protected build(): Blockquote {
    return { type: "blockquote", children: [], ...openData(this.isOpen) }
  }
}

export class FootnoteContainer extends Container {
  readonly #identifier: string
  readonly #label: string

  constructor(parent: Container, identifier: string, label: string) {
    super(parent)
    this.#identifier = identifier
    this.#label = label
  }

  protected build(): FootnoteDefinition {
    const identifier = this.#identifier
    const label = this.#label
    return { type: "footnoteDefinition", identifier, label, children: [], ...openData(this.isOpen) }
  }
}

export class ListContainer extends Container {
  readonly #marker: ListMarker
  #spread = false
  /** The items up to the last one with content. */
  #itemsWithContent: NodeList<BlockNode> | null = null

  constructor(parent: Container, marker: ListMarker) {
    super(parent)
    this.#marker = marker
  }

  /**
   * Only the delimiter counts: a marker with another start number goes on with the same list.
   */
  takes(marker: ListMarker): boolean {
    return marker.delimiter === this.#marker.delimiter
  }

  /**
   * An empty item leaves `#itemsWithContent` as it was. After two items with content and an empty
   * one it holds 2 nodes; a fourth with content brings it to 4, the empty one included.
   */
  override add(node: BlockNode): number {
    const index = super.add(node)
    if (node.children?.length) this.#itemsWithContent = this.nodes
    return index
  }

  override replace(index: number, node: BlockNode): void {
    super.replace(index, node)
    const items = this.#itemsWithContent
    // The shorter list needs the new node too, or previews would go on showing the old one. An
    // index past its end is an empty item after it.
    if (items && index < items.length) this.#itemsWithContent = items.with(index, node)
  }

  override startChild(isAfterBlank: boolean): void {
    if (isAfterBlank && this.nodes.length > 0) this.separate()
  }

  /** Blank lines stand between the items or in one of them. */
  separate(): void {
    this.#spread = true
  }

  /** A bare marker at the end could still be something else: it is not shown yet. */
  override preview(openItem: BlockNode | null): BlockNode | null {
    return openItem || this.#itemsWithContent ? super.preview(openItem) : null
  }

  protected override shownNodes(openItem: BlockNode | null): NodeList<BlockNode> {
    return openItem ? super.shownNodes(openItem) : (this.#itemsWithContent ?? this.nodes)
  }

  protected build(): List {
    const { ordered, start } = this.#marker
    const spread = this.#spread
    return { type: "list", ordered, start, spread, children: [], ...openData(this.isOpen) }
  }
}

export class ItemContainer extends Container {
  /** Columns that a line needs to go on with the item. */
  readonly width: number
  readonly #list: ListContainer
  readonly #checked: boolean | null
  #spread = false
  /** Blank lines stand before the last child, which may not come to a node. */
  #isChildSeparated = false
  #isChildShown = false

  constructor(list: ListContainer, width: number, checked: boolean | null) {
    super(list)
    this.width = width
    this.#list = list
    this.#checked = checked
  }

  get isEmpty(): boolean {
    return this.nodes.length === 0
  }

  /**
   * Blank lines make the item spread only once the child arrives as a node. A paragraph of nothing
   * but link definitions adds none.
   */
  override add(node: BlockNode): number {
    this.#spread ||= this.#isChildSeparated
    this.#isChildSeparated = false
    return super.add(node)
  }

  override startChild(isAfterBlank: boolean): void {
    // Blank lines before the first child separate nothing.
    this.#isChildSeparated = isAfterBlank && !this.isEmpty
    if (this.#isChildSeparated) this.#list.separate()
  }

  override preview(openChild: BlockNode | null): BlockNode | null {
    // Noted before the node is built, since `build()` reads it.
    this.#isChildShown = openChild !== null
    return openChild || !this.isEmpty ? super.preview(openChild) : null
  }

  protected build(): ListItem {
    const checked = this.#checked
    // An open item is spread as soon as the separated child can be seen, before `add()` confirms
    // it.
    const spread = this.#spread || (this.isOpen && this.#isChildSeparated && this.#isChildShown)
    return { type: "listItem", checked, spread, children: [], ...openData(this.isOpen) }
  }
}

export function openData(isOpen: boolean): { data?: typeof OPEN_NODE_DATA } {
  // A closed block gets no `data` key at all.
  return isOpen ? { data: OPEN_NODE_DATA } : {}
}
