import type { BlockNode } from "../MarkdownNode.ts"
import { NodeList, setChildren } from "../NodeList.ts"
import { haveSameFields } from "../sameNodes.ts"

/** A block that holds others. Its node stays the same object as long as nothing in it changes. */
export abstract class Container {
  readonly parent: Container | null
  protected isOpen = true
  /** The finished children. */
  protected nodes = NodeList.from<BlockNode>([])
  #index = -1
  #shown: BlockNode | null = null
  #shownNodes: NodeList<BlockNode> | null = null

  constructor(parent: Container | null) {
    this.parent = parent
  }

  /** Adds a finished child and gives its place. */
  add(node: BlockNode): number {
    this.nodes = this.nodes.push(node)
    return this.nodes.length - 1
  }

  /** A child begins; `isAfterBlank` when a blank line stands before it. */
  startChild(_isAfterBlank: boolean): void {}

  /** Puts another node in the place of a finished child, also when this block is finished itself. */
  replace(index: number, node: BlockNode): void {
    this.nodes = this.nodes.with(index, node)
    if (!this.isOpen) this.parent?.replace(this.#index, this.#nodeOf(this.nodes))
  }

  /** Finishes this block and gives it to its parent. */
  close(): void {
    this.isOpen = false
    if (this.parent) this.#index = this.parent.add(this.#nodeOf(this.nodes))
  }

  /** The node as it is while the text goes on, with the child that is still open. */
  preview(openChild: BlockNode | null): BlockNode | null {
    return this.#nodeOf(this.shownNodes(openChild))
  }

  /** The children that are shown while the block is open. */
  protected shownNodes(openChild: BlockNode | null): NodeList<BlockNode> {
    return openChild ? this.nodes.endWith(openChild) : this.nodes
  }

  /** The node without its children. */
  protected abstract build(): BlockNode

  #nodeOf(nodes: NodeList<BlockNode>): BlockNode {
    const node = this.build()
    const areSame = this.#shownNodes?.equals(nodes)
    if (this.#shown && areSame && haveSameFields(this.#shown, node)) return this.#shown
    // The same array as before as long as its nodes are: a view may compare no more than that.
    if (!this.#shownNodes || !areSame) this.#shownNodes = nodes
    this.#shown = setChildren(node, this.#shownNodes)
    return this.#shown
  }
}
