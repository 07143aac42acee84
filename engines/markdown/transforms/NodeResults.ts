import type { MarkdownNode } from "../MarkdownNode.ts"

/** A chain: few look at the same node. */
interface Result {
  readonly key: object
  value: unknown
  readonly next: Result | undefined
  readonly length: number
}

const results = Symbol("results")
type NodeWithResults = MarkdownNode & { [results]?: Result }

/** A node that many texts share, such as a constant of a transform, must not hold on to all of them. */
const MOST_RESULTS = 50

/**
 * What became of nodes. It is kept with the nodes themselves: the more of them a `WeakMap` holds, the
 * more the garbage collector has to do for each.
 */
export class NodeResults<Value> {
  get(node: MarkdownNode): Value | undefined {
    return this.#find(node)?.value as Value | undefined
  }

  set(node: MarkdownNode, value: Value): void {
    const known = this.#find(node)
    if (known) known.value = value
    else if (Object.isExtensible(node)) {
      const others = (node as NodeWithResults)[results]
      const next = others && others.length < MOST_RESULTS ? others : undefined
      const result: Result = { key: this, value, next, length: (next?.length ?? 0) + 1 }
      Object.defineProperty(node, results, { value: result, writable: true })
    }
  }

  #find(node: MarkdownNode): Result | undefined {
    let result = (node as NodeWithResults)[results]
    while (result && result.key !== this) result = result.next
    return result
  }
}
