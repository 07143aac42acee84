import {
  isUpright,
  type Box,
  type EdgeRoute,
  type Graph,
  type GraphLayout,
  type Point
} from "../graph/Graph.ts"
import { layoutContainer, type ContainerLayout } from "./layoutContainer.ts"
import { readContainers, type Passage } from "./readContainers.ts"

/**
 * Lays out a graph in layers. Each cluster is laid out by itself, innermost first, and then stands in the
 * layers around it like a node; edges cross its border at places that both layouts know.
 */
export function layoutGraph(graph: Graph): GraphLayout {
  const { all, isTurned, inwards } = readContainers(graph)
  const layouts: ContainerLayout[] = []
  const layoutOf = (item: number) => layouts[item - graph.nodes.length + 1]
  for (const index of inwards.toReversed()) {
    layouts[index] = layoutContainer(graph, all[index]!, graph.clusters[index - 1], layoutOf)
  }

  const nodes: Box[] = []
  const clusters: GraphLayout["clusters"][number][] = []
  const ways = graph.edges.map((): Way => ({ upper: [], meeting: [], lower: [], label: undefined }))
  const isUprightAt: boolean[] = []
  const corners: Point[] = [{ x: 0, y: 0 }]
  for (const index of inwards) {
    const corner = corners[index]!
    const { middles, routes } = layouts[index]!
    const { items, passages, direction } = all[index]!
    const move = ({ x, y }: Point): Point => ({ x: x + corner.x, y: y + corner.y })
    for (const [at, item] of items.entries()) {
      const { x, y } = move(middles[at]!)
      const inner = item - graph.nodes.length
      const { width, height } = graph.nodes[item] ?? layouts[inner + 1]!
      if (inner < 0) nodes[item] = { x, y, width, height }
      else {
        clusters[inner] = { x, y, width, height, direction: all[inner + 1]!.direction }
        corners[inner + 1] = { x: x - width / 2, y: y - height / 2 }
      }
    }
    for (const [at, passage] of passages.entries()) {
      const { points, label } = routes[at]!
      const way = ways[passage.edge]!
      way[partOf(passage)].push(points.map(move))
      if (label) way.label = move(label)
      isUprightAt[passage.edge] = isUpright(direction)
    }
  }
  const { width, height } = layouts[0]!
  const edges = ways.map(({ upper, meeting, lower, label }, edge): EdgeRoute => {
    // Containers came from the outside in, so what leads out of them is in the wrong order.
    const points = [...upper.toReversed(), ...meeting, ...lower].flat()
    const { from, to } = graph.edges[edge]!
    return {
      points: isTurned[edge] ? points.toReversed() : points,
      label,
      isUpright: isUprightAt[edge]!,
      isLoop: from === to
    }
  })
  const lanes = layouts[0]!.lanes.map(({ start, end }): Box => {
    const [middle, length] = [(start + end) / 2, end - start]
    return isUpright(graph.direction)
      ? { x: middle, y: height / 2, width: length, height }
      : { x: width / 2, y: middle, width, height: length }
  })
  return { nodes, clusters, edges, lanes, width, height }
}

/** The pieces of an edge: out of the clusters of its upper end, and into those of its lower end. */
interface Way {
  readonly upper: (readonly Point[])[]
  readonly meeting: (readonly Point[])[]
  readonly lower: (readonly Point[])[]
  label: Point | undefined
}

function partOf({ top, bottom }: Passage): "upper" | "meeting" | "lower" {
  if (bottom === undefined) return "upper"
  return top === undefined ? "lower" : "meeting"
}
