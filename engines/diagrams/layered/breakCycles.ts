/** Two ends of an edge between the nodes of one graph. */
export interface Arc {
  readonly from: number
  readonly to: number
}

/**
 * Tells which edges have to be turned around so that no way leads back to where it began. A walk in the order
 * of the source turns only edges that close a circle, so what was written first stays on top.
 */
export function breakCycles(nodeCount: number, arcs: readonly Arc[]): readonly boolean[] {
  const isTurned: boolean[] = arcs.map(() => false)
  const outgoing: number[][] = Array.from({ length: nodeCount }, () => [])
  const hasIncoming = new Uint8Array(nodeCount)
  for (const [index, { from, to }] of arcs.entries()) {
    if (from === to) continue
    outgoing[from]!.push(index)
    hasIncoming[to] = 1
  }
  const isDone = new Uint8Array(nodeCount)
  const isOpen = new Uint8Array(nodeCount)
  const next = new Int32Array(nodeCount)
  const visit = (start: number) => {
    const path = [start]
    isOpen[start] = 1
    while (path.length > 0) {
      const node = path.at(-1)!
      const arc = outgoing[node]![next[node]!++]
      if (arc === undefined) {
        isOpen[node] = 0
        isDone[node] = 1
        path.pop()
      } else {
        const { to } = arcs[arc]!
        if (isOpen[to]) isTurned[arc] = true
        else if (!isDone[to]) {
          isOpen[to] = 1
          path.push(to)
        }
      }
    }
  }
  // What nothing leads to comes first: a circle is then entered where the drawing enters it.
  for (let node = 0; node < nodeCount; node++) if (!hasIncoming[node]) visit(node)
  for (let node = 0; node < nodeCount; node++) if (!isDone[node]) visit(node)
  return isTurned
}
