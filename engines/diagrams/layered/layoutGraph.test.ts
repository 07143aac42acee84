/*
 * Checks the layout by rules that hold for any graph instead of by stored coordinates. Seeded
 * random graphs with nested clusters, labels and loops are laid out in all four directions, and
 * their boxes and edge ends are tested with a small tolerance for rounding. A separate case
 * demands exact alignment.
 */
import { expect, it } from "vitest"
import type { Box, Direction, Graph } from "../graph/Graph.ts"
import { layoutGraph } from "./layoutGraph.ts"

/** The same numbers in every run. */
function makeRandom(seed: number): (limit: number) => number {
  let state = seed
  return (limit) => {
    // The product stays well below the largest exact integer, so no digits are lost. A seed of 0
    // would give nothing but zeros.
    state = (state * 16_807) % 2_147_483_647
    return state % limit
  }
}

function randomGraph(seed: number, direction: Direction): Graph {
  const random = makeRandom(seed)
  // A cluster can only lie in an earlier one or in none, so no cluster holds itself: the first
  // always draws -1, the third -1, 0 or 1.
  const clusters = Array.from({ length: random(5) }, (_, index) => ({
    cluster: random(index + 1) - 1,
    direction: undefined,
    head: 24,
    headLength: 80
  }))
  const nodes = Array.from({ length: 4 + random(30) }, () => ({
    cluster: random(clusters.length + 1) - 1,
    width: 20 + random(160),
    height: 20 + random(60)
  }))
  const count = nodes.length + clusters.length
  // Ends are drawn from nodes and clusters alike, so loops, repeated edges and edges between a
  // cluster and its own content can occur.
  const edges = Array.from({ length: random(2 * count) }, () => ({
    from: random(count),
    to: random(count),
    length: 1 + random(2),
    label: random(3) === 0 ? { width: 40 + random(60), height: 20 } : undefined
  }))
  return { nodes, clusters, edges, direction, nodeGap: 40, layerGap: 44 }
}

/**
 * Boxes that merely touch do not count as overlapping.
 */
const overlap = (a: Box, b: Box): boolean =>
  Math.abs(a.x - b.x) < (a.width + b.width) / 2 - 0.01 &&
  Math.abs(a.y - b.y) < (a.height + b.height) / 2 - 0.01

const holds = (outer: Box, inner: Box): boolean =>
  Math.abs(outer.x - inner.x) <= (outer.width - inner.width) / 2 + 0.01 &&
  Math.abs(outer.y - inner.y) <= (outer.height - inner.height) / 2 + 0.01

it.each(["TB", "BT", "LR", "RL"] as const)(
  "going %s, nothing overlaps, clusters hold what is theirs, and edges end at their nodes",
  (direction) => {
    for (let seed = 1; seed <= 60; seed++) {
      const graph = randomGraph(seed, direction)
      const layout = layoutGraph(graph)
      const drawing = {
        x: layout.width / 2,
        y: layout.height / 2,
        width: layout.width,
        height: layout.height
      }
      const boxes = [...layout.nodes, ...layout.clusters]
      // In the order of the boxes above, nodes before clusters, so one index serves both lists.
      const holders = [...graph.nodes, ...graph.clusters].map(({ cluster }) => cluster)
      const problems = boxes.flatMap((box, index) => {
        const holder = holders[index]! < 0 ? drawing : layout.clusters[holders[index]!]!
        // Only later boxes are compared, so each pair is tested once. The filter counts from the
        // cut, hence the shift back by index + 1.
        const siblings = boxes
          .slice(index + 1)
          .filter((_, at) => holders[at + index + 1] === holders[index])
        return holds(holder, box) && !siblings.some((other) => overlap(box, other)) ? [] : [index]
      })
      expect(problems, `seed ${seed}`).toEqual([])
      for (const [index, { points }] of layout.edges.entries()) {
        const { from, to } = graph.edges[index]!
        for (const [node, point] of [
          [from, points[0]!],
          [to, points.at(-1)!]
        ] as const) {
          // The point is treated as a box without size. The added 0.1 allows 0.05 on each side,
          // besides the tolerance in the check itself.
          const box = boxes[node]!
          const isAtBorder = holds(
            { ...box, width: box.width + 0.1, height: box.height + 0.1 },
            { ...point, width: 0, height: 0 }
          )
          expect(isAtBorder, `seed ${seed}, edge ${index}`).toBe(true)
        }
      }
    }
  }
)

it("keeps a chain in one straight line", () => {
  const nodes = [60, 160, 90, 200].map((width) => ({ cluster: -1, width, height: 40 }))
  const edges = [0, 1, 2].map((from) => ({ from, to: from + 1, length: 1, label: undefined }))
  const graph = { nodes, edges, clusters: [], direction: "TB", nodeGap: 40, layerGap: 44 } as const
  // The set compares exact numbers, so even a tiny shift between the differently wide nodes would
  // fail.
  expect(new Set(layoutGraph(graph).nodes.map(({ x }) => x)).size).toBe(1)
})
