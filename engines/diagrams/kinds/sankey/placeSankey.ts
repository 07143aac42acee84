/*
 * Computes where the bars and bands of a flow drawing go. Nodes get columns by rank and heights by
 * one common scale, then sweeps to and fro pull each towards its neighbours while settle keeps a
 * column's nodes apart. Once the heights are final, everything moves down to start at zero and the
 * bands are stacked along the bars.
 */
import { assignRanks } from "../../layered/assignRanks.ts"
import { separate } from "./separate.ts"

export interface SankeyLink {
  readonly from: number
  readonly to: number
  readonly value: number
}

interface Node {
  readonly x: number
  y: number
  readonly height: number
  /** The room that its label needs. */
  readonly room: number
}

/**
 * Both y values are the middle of the band at that end, not its upper edge.
 */
export interface Band {
  readonly x1: number
  readonly y1: number
  readonly x2: number
  readonly y2: number
  readonly thickness: number
}

const columnGap = 170
const fullHeight = 360
const nodeGap = 10
const rounds = 13

/** Gives each node a bar as high as what flows through it, near those that it shares most with. */
export function placeSankey(
  totals: readonly number[],
  links: readonly SankeyLink[],
  labelHeights: readonly number[],
  barWidth: number
) {
  const ranks = assignRanks(
    totals.length,
    links.map(({ from, to }) => ({ top: from, bottom: to, length: 1 }))
  )
  const columns: number[][] = []
  for (const [index, rank] of ranks.entries()) (columns[rank] ??= []).push(index)
  // The fullest column decides. Sums of 90 and 60 allow 4 and 6 per unit, so 4 is taken and the
  // bars fill 360 and 240. Gaps come on top of that.
  const scale = columns.reduce((least, column) => {
    const sum = column.reduce((total, index) => total + totals[index]!, 0)
    return sum > 0 ? Math.min(least, fullHeight / sum) : least
  }, Number.POSITIVE_INFINITY)
  const nodes = totals.map((total, index): Node => {
    // Without a column that carries anything the scale stays infinite, and zero times infinity
    // would be NaN.
    const height = Number.isFinite(scale) ? total * scale : 0
    const room = Math.max(height, labelHeights[index]!)
    return { x: ranks[index]! * (barWidth + columnGap), y: -height / 2, height, room }
  })
  const middle = (index: number) => nodes[index]!.y + nodes[index]!.height / 2
  const outgoing: SankeyLink[][] = nodes.map(() => [])
  const incoming: SankeyLink[][] = nodes.map(() => [])
  for (const link of links) {
    outgoing[link.from]!.push(link)
    incoming[link.to]!.push(link)
  }
  for (const column of columns) settle(column, nodes)
  // Even rounds look at sources and go left to right, odd ones look at targets and go back. As 13
  // is odd, the last sweep runs forward.
  for (let round = 0; round < rounds; round++) {
    const isForward = round % 2 === 0
    for (const column of isForward ? columns : columns.toReversed()) {
      for (const index of column) {
        const near = isForward ? incoming[index]! : outgoing[index]!
        const weight = near.reduce((sum, { value }) => sum + value, 0)
        // Nothing on this side to follow: the node keeps its place, and the division by weight is
        // avoided.
        if (weight === 0) continue
        // The mean of the neighbours' middles, weighted by value: 10 with value 3 and 50 with
        // value 1 give 20.
        const wanted = near.reduce((sum, { from, to, value }) => {
          return sum + (middle(isForward ? from : to) * value) / weight
        }, 0)
        nodes[index]!.y = wanted - nodes[index]!.height / 2
      }
      settle(column, nodes)
    }
  }
  // A label higher than its bar sticks out equally above and below, so the room counts here, not
  // the bar.
  const top = nodes.reduce(
    (least, { y, height, room }) => Math.min(least, y - (room - height) / 2),
    Infinity
  )
  const shift = Number.isFinite(top) ? -top : 0
  for (const node of nodes) node.y += shift
  const height = nodes.reduce(
    (most, { y, height: size, room }) => Math.max(most, y + (size + room) / 2),
    0
  )
  const width = Math.max(0, columns.length - 1) * (barWidth + columnGap) + barWidth

  // Bands leave and arrive in the order of their other ends, so they cross late or never.
  const starts = new Map<SankeyLink, number>()
  const ends = new Map<SankeyLink, number>()
  for (const [index, node] of nodes.entries()) {
    let at = node.y
    for (const link of outgoing[index]!.toSorted((a, b) => middle(a.to) - middle(b.to))) {
      starts.set(link, at + (link.value * scale) / 2)
      at += link.value * scale
    }
    at = node.y
    for (const link of incoming[index]!.toSorted((a, b) => middle(a.from) - middle(b.from))) {
      ends.set(link, at + (link.value * scale) / 2)
      at += link.value * scale
    }
  }
  const bands = links.map((link): Band => ({
    x1: nodes[link.from]!.x + barWidth,
    y1: starts.get(link)!,
    x2: nodes[link.to]!.x,
    y2: ends.get(link)!,
    thickness: link.value * scale
  }))
  return { nodes, bands, width, height }
}

/** Moves the nodes of a column apart, with as little shift as that needs. */
function settle(column: number[], nodes: readonly Node[]): void {
  const middle = (index: number) => nodes[index]!.y + nodes[index]!.height / 2
  // Those that are wanted in the same place stay in the order of the source, whatever is lost in calculating.
  const place = (index: number) => Math.round(middle(index) * 1000)
  column.sort((a, b) => place(a) - place(b) || a - b)
  // Spaced by room rather than bar height, so that labels keep the gap too.
  const row = column.map((index) => ({ wanted: middle(index), size: nodes[index]!.room }))
  for (const [at, place] of separate(row, nodeGap).entries()) {
    const node = nodes[column[at]!]!
    node.y = place - node.height / 2
  }
}
