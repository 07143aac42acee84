/*
 * Routes fifty made-up diagrams and checks that no line runs through a box, then that a request
 * with a bad width is refused while the next one is still answered. The diagrams draw from one
 * shared row of numbers, so they differ from each other but are the same in each run.
 */
import { expect, it } from "vitest"
import { answerQuestion } from "./answerQuestion.ts"
import { runsThrough } from "./routeGeometry.ts"
import type { RouteNode, RouteRequest } from "./RouteRequest.ts"

/** From 0 to 1, the same ones each time. */
let state = 1
/**
 * The product stays below 2^53, so the remainder is exact.
 */
const random = (): number => (state = (state * 16_807) % 2_147_483_647) / 2_147_483_647

/** Boxes with a little room between them, and a line from each to some other. */
function aDiagram(): RouteRequest {
  const nodes: RouteNode[] = []
  for (let tries = 0; tries < 200; tries += 1) {
    const [x, y, w, h] = [random() * 1100, random() * 600, 60 + random() * 80, 30 + random() * 40]
    // One side with a gap of more than 4 is enough: beside a box from 0 to 60, the next may begin
    // past 64.
    const isFree = nodes.every(
      (one) =>
        x > one.x + one.w + 4 || x + w + 4 < one.x || y > one.y + one.h + 4 || y + h + 4 < one.y
    )
    if (isFree && nodes.length < 25) nodes.push({ key: `${nodes.length}`, x, y, w, h })
  }
  const edges = nodes.map(({ key }, n) => {
    // The step is at least 1 and at most one less than the number of boxes, so no line leads back
    // to its own box. Of 25 boxes, the last can reach 0 to 23.
    const to = `${(n + 1 + Math.floor(random() * (nodes.length - 1))) % nodes.length}`
    return { n, from: key, to, route: [] }
  })
  return { nodes, edges, reroute: edges.map(({ n }) => n) }
}

it("leads no line through a box", async () => {
  for (let id = 0; id < 50; id += 1) {
    const request = aDiagram()
    const answer = await answerQuestion({ id, request })
    // Any other answer gives no edges and so fails on the length, instead of passing for want of
    // crossings.
    const edges = answer.kind === "routed" ? answer.response.edges : []
    expect(edges).toHaveLength(request.edges.length)
    // Boxes are taken 0.1 smaller on each side, so that a line may touch the border where it ends.
    const crossing = edges.filter(({ route }) =>
      request.nodes.some(({ x, y, w: width, h: height }) =>
        runsThrough(
          route.map(([left, top]) => ({ x: left, y: top })),
          { x: x + 0.1, y: y + 0.1, width: width - 0.2, height: height - 0.2 }
        )
      )
    )
    expect(crossing).toEqual([])
  }
})

it("refuses lengths that are no numbers, and stays well", async () => {
  const request = aDiagram()
  const nodes = [{ ...request.nodes[0]!, w: NaN }, ...request.nodes.slice(1)]
  expect(await answerQuestion({ id: 7, request: { ...request, nodes } })).toEqual({
    kind: "rejected",
    id: 7,
    message: `d2route: node "0" w is NaN, not a finite number`
  })
  expect(await answerQuestion({ id: 8, request })).toMatchObject({ kind: "routed", id: 8 })
})
