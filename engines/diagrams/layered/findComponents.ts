/*
 * Groups boxes by union-find, then hands each edge to the group of its top box; both ends of each
 * edge must be present.
 */
import type { LayerEdge } from "./layoutLayers.ts"

/** Indices of boxes that hang together, and of the edges between them. */
export interface Component {
  readonly boxes: readonly number[]
  readonly edges: readonly number[]
}

/** In the order of their first boxes. */
export function findComponents(count: number, edges: readonly LayerEdge[]): readonly Component[] {
  const parent = Int32Array.from({ length: count }, (_, index) => index)
  const find = (start: number): number => {
    let index = start
    // Each step also links a box to its grandparent, which shortens later searches.
    while (parent[index] !== index) index = parent[index] = parent[parent[index]!]!
    return index
  }
  for (const { top, bottom } of edges) {
    const [a, b] = [find(top!), find(bottom!)]
    // The smaller index becomes the root, so a root is the first box of its group. Joining 4 and 2
    // makes 2 the root, and the loop below meets groups in that order.
    parent[Math.max(a, b)] = Math.min(a, b)
  }
  const components = new Map<number, { readonly boxes: number[]; readonly edges: number[] }>()
  for (let index = 0; index < count; index++) {
    const root = find(index)
    const component = components.get(root)
    if (component) component.boxes.push(index)
    else components.set(root, { boxes: [index], edges: [] })
  }
  for (const [index, { top }] of edges.entries()) components.get(find(top!))!.edges.push(index)
  return [...components.values()]
}
