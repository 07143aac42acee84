import { DiagramError } from "../DiagramError.ts"
import type { Direction, Graph } from "../graph/Graph.ts"
import { limits } from "../limits.ts"
import { breakCycles } from "./breakCycles.ts"

/**
 * An edge on its way through one container: from the upper to the lower end. Where it comes in from outside
 * or goes out, that end is absent.
 */
export interface Passage {
  /** The index of the edge. */
  readonly edge: number
  readonly top: number | undefined
  readonly bottom: number | undefined
  /** Whether the label stands here. An edge crosses several containers, and has one label. */
  readonly hasLabel: boolean
}

/** The drawing itself or a cluster, with what it holds directly. */
export interface Container {
  readonly direction: Direction
  /** Indices of nodes and, after all nodes, of clusters. */
  readonly items: readonly number[]
  readonly passages: readonly Passage[]
}

export interface Containers {
  /** The drawing, then the clusters in their order. */
  readonly all: readonly Container[]
  /** Their indices, each after that of the one that holds it. */
  readonly inwards: readonly number[]
  /** Whether the upper end of an edge is where it points to. */
  readonly isTurned: readonly boolean[]
}

interface Ends {
  readonly container: number
  readonly from: number
  readonly to: number
  /** The items that the edge leaves on its way out of the clusters of its ends, innermost first. */
  readonly left: readonly number[]
  readonly entered: readonly number[]
}

/** Deals nodes and edges out to the containers, each of which is then laid out by itself. */
export function readContainers({ nodes, clusters, edges, direction }: Graph): Containers {
  const count = clusters.length + 1
  const holderOf = (item: number): number =>
    1 + (item < nodes.length ? nodes[item]! : clusters[item - nodes.length]!).cluster
  const itemOf = (container: number): number => nodes.length + container - 1
  const items: number[][] = Array.from({ length: count }, () => [])
  for (let item = 0; item < nodes.length + clusters.length; item++)
    items[holderOf(item)]!.push(item)

  const depth = new Int32Array(count)
  const inwards = [0]
  for (const container of inwards) {
    for (const item of items[container]!) {
      if (item < nodes.length) continue
      const inner = item - nodes.length + 1
      depth[inner] = depth[container]! + 1
      inwards.push(inner)
    }
  }

  const findEnds = (from: number, to: number): Ends => {
    const left: number[] = []
    const entered: number[] = []
    let [a, b] = [from, to]
    while (holderOf(a) !== holderOf(b)) {
      if (depth[holderOf(a)]! >= depth[holderOf(b)]!) {
        left.push(a)
        a = itemOf(holderOf(a))
      } else {
        entered.push(b)
        b = itemOf(holderOf(b))
      }
    }
    return { container: holderOf(a), from: a, to: b, left, entered }
  }
  let crossings = 0
  const ends = edges.map(({ from, to }) => {
    const found = findEnds(from, to)
    crossings += found.left.length + found.entered.length
    if (crossings > limits.crossings) {
      throw new DiagramError("The edges cross too many borders.", "too_large")
    }
    return found
  })

  // Which end is the upper one is decided where both ends meet.
  const isTurned = edges.map(() => false)
  const meeting: number[][] = Array.from({ length: count }, () => [])
  for (const [edge, { container }] of ends.entries()) meeting[container]!.push(edge)
  const place = new Int32Array(nodes.length + clusters.length)
  for (const [container, held] of items.entries()) {
    for (const [index, item] of held.entries()) place[item] = index
    const arcs = meeting[container]!.map((edge) => ({
      from: place[ends[edge]!.from]!,
      to: place[ends[edge]!.to]!
    }))
    const turned = breakCycles(held.length, arcs)
    for (const [index, edge] of meeting[container]!.entries()) isTurned[edge] = turned[index]!
  }

  const passages: Passage[][] = Array.from({ length: count }, () => [])
  for (const [edge, { container, from, to, left, entered }] of ends.entries()) {
    const [upper, lower] = isTurned[edge] ? [entered, left] : [left, entered]
    // An edge between a cluster and what it holds begins or ends at the border, and stays inside.
    const isInside = from === to && left.length + entered.length > 0
    const inner = isInside ? [...upper, ...lower].at(-1) : undefined
    for (const top of upper) {
      passages[holderOf(top)]!.push({ edge, top, bottom: undefined, hasLabel: top === inner })
    }
    for (const bottom of lower) {
      passages[holderOf(bottom)]!.push({ edge, top: undefined, bottom, hasLabel: bottom === inner })
    }
    if (isInside) continue
    const [top, bottom] = isTurned[edge] ? [to, from] : [from, to]
    passages[container]!.push({ edge, top, bottom, hasLabel: true })
  }

  // What edges cross goes the way of what is around it.
  const directions: Direction[] = [direction]
  for (const container of inwards.slice(1)) {
    const { cluster, direction: own } = clusters[container - 1]!
    const isCrossed = passages[container]!.some(
      ({ top, bottom }) => top === undefined || bottom === undefined
    )
    directions[container] = (isCrossed ? undefined : own) ?? directions[cluster + 1]!
  }
  const all = items.map((held, container) => ({
    direction: directions[container]!,
    items: held,
    passages: passages[container]!
  }))
  return { all, inwards, isTurned }
}
