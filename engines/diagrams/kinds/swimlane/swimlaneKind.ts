/*
 * Parses the source as a flowchart, turns its outermost subgraphs into lanes and hands the result
 * to the flowchart renderer.
 */
import type { Flowchart } from "../flowchart/Flowchart.ts"
import { parseFlowchart } from "../flowchart/parseFlowchart.ts"
import { renderFlowchart } from "../flowchart/renderFlowchart.ts"
import type { DiagramKind } from "../kinds.ts"

/** Written like a flowchart. Its outer subgraphs are lanes, and inner ones are not drawn. */
export const swimlaneKind: DiagramKind = {
  keyword: /^swimlane(?:-beta)?(?![\w-])/,
  render: (source, options) => renderFlowchart(makeLanes(parseFlowchart(source)), options)
}

function makeLanes(chart: Flowchart): Flowchart {
  const { subgraphs, nodes, edges } = chart
  const lanes = subgraphs.filter(({ parent }) => parent < 0)
  const laneOf: number[] = []
  for (const [index, subgraph] of subgraphs.entries()) {
    // An inner subgraph takes the lane of its parent, so parents have to come before their
    // children in the list.
    laneOf[index] = subgraph.parent < 0 ? lanes.indexOf(subgraph) : laneOf[subgraph.parent]!
  }
  const placed = Array.from(nodes, ([id, node]) => {
    // A node outside of all subgraphs finds no lane and goes into the first, 0.
    return [id, { ...node, subgraph: -1, lane: laneOf[node.subgraph] ?? 0 }] as const
  })
  return {
    ...chart,
    nodes: new Map(placed),
    subgraphs: [],
    lanes,
    edges: edges.filter(({ from, to }) => nodes.has(from) && nodes.has(to))
  }
}
