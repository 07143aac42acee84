import type { LayerEdge } from "./layoutLayers.ts"

/** Groups of boxes that edges join, in the order of their first boxes. */
export function findComponents(
  count: number,
  edges: readonly LayerEdge[]
): readonly (readonly number[])[] {
  const parent = Int32Array.from({ length: count }, (_, index) => index)
  const find = (start: number): number => {
    let index = start
    while (parent[index] !== index) index = parent[index] = parent[parent[index]!]!
    return index
  }
  for (const { top, bottom } of edges) {
    const [a, b] = [find(top!), find(bottom!)]
    parent[Math.max(a, b)] = Math.min(a, b)
  }
  const groups = new Map<number, number[]>()
  for (let index = 0; index < count; index++) {
    const root = find(index)
    const group = groups.get(root)
    if (group) group.push(index)
    else groups.set(root, [index])
  }
  return [...groups.values()]
}
