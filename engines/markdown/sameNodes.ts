/*
 * Compares nodes without descending: fields by identity, and lists child by child with `===`, so
 * an equal copy counts as different.
 */
import type { MarkdownNode } from "./MarkdownNode.ts"

/** Whether two nodes say the same, apart from their children. */
export function haveSameFields(left: MarkdownNode, right: MarkdownNode): boolean {
  for (const field in right) {
    if (field === "children") continue
    if (left[field as keyof MarkdownNode] !== right[field as keyof MarkdownNode]) return false
  }
  // The loop misses data that only `left` has; this catches it.
  return left.data === right.data
}

export function areSame(left: readonly MarkdownNode[], right: readonly MarkdownNode[]): boolean {
  return left.length === right.length && left.every((node, index) => node === right[index])
}
