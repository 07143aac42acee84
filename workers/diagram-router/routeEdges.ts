import type { Avoid, ConnEndLike, ConnRef, ShapeRef } from "libavoid-js"
import {
  type Box,
  type Point,
  pointAlong,
  type Route,
  runsThrough,
  type Side
} from "./routeGeometry.ts"
import type {
  RouteEdge,
  RouteNode,
  RoutePoint,
  RouteRequest,
  RouteResponse
} from "./RouteRequest.ts"

/** How far lines stay away from boxes. Where boxes stand too close for that, lines go closer. */
const CLEARANCES = [12, 5, 1]

/** Finds a way for some lines of a diagram, around all of its boxes. */
export function routeEdges(avoid: Avoid, { nodes, edges, reroute }: RouteRequest): RouteResponse {
  const known = new Map(nodes.map((node) => [node.key, node]))
  const wanted = edges.filter(({ n, from, to }) => {
    const canRun = from !== to && known.has(from) && known.has(to)
    return canRun && reroute.includes(n)
  })
  const routes = new Map<RouteEdge, Route>()
  let open: readonly RouteEdge[] = wanted
  for (const clearance of CLEARANCES) {
    if (open.length === 0) break
    // All together: they make room for each other.
    const found = findRoutes(avoid, nodes, wanted, clearance)
    const isClear = (edge: RouteEdge) =>
      !nodes.some((node) => runsThrough(found.get(edge)!, boxOf(node)))
    for (const edge of open) routes.set(edge, found.get(edge)!)
    open = open.filter((edge) => !isClear(edge))
  }
  return {
    edges: Array.from(routes, ([{ n, label }, route]) => {
      const line = { n, route: route.map(written) }
      return label ? { ...line, label: written(placeLabel(route, label, nodes)) } : line
    })
  }
}

const boxOf = ({ x, y, w: width, h: height }: RouteNode): Box => ({ x, y, width, height })

const written = ({ x, y }: Point): RoutePoint => [x, y]

/** Where lines may meet a box, as shares of its size. */
const MIDDLES: readonly (readonly [side: Side, x: number, y: number])[] = [
  ["top", 0.5, 0],
  ["right", 1, 0.5],
  ["bottom", 0.5, 1],
  ["left", 0, 0.5]
]

const ANY_SIDE = 1

function findRoutes(
  avoid: Avoid,
  nodes: readonly RouteNode[],
  edges: readonly RouteEdge[],
  clearance: number
): ReadonlyMap<RouteEdge, Route> {
  const { ConnDirFlag, Router, RouterFlag, RoutingOption, RoutingParameter } = avoid
  const directions = {
    top: ConnDirFlag.ConnDirUp,
    right: ConnDirFlag.ConnDirRight,
    bottom: ConnDirFlag.ConnDirDown,
    left: ConnDirFlag.ConnDirLeft
  }
  const router = new Router(RouterFlag.OrthogonalRouting)
  try {
    router.setRoutingParameter(RoutingParameter.shapeBufferDistance, clearance)
    router.setRoutingParameter(RoutingParameter.idealNudgingDistance, clearance)
    router.setRoutingParameter(RoutingParameter.segmentPenalty, 50)
    router.setRoutingOption(RoutingOption.nudgeOrthogonalSegmentsConnectedToShapes, true)
    // With it some diagrams of thirty boxes take minutes.
    router.setRoutingOption(RoutingOption.performUnifyingNudgingPreprocessingStep, false)
    const shapes = new Map<string, ShapeRef>()
    for (const node of nodes) {
      const shape = router.addShape(boxOf(node))
      for (const [side, x, y] of MIDDLES) {
        const pin = shape.addPin({ classId: ANY_SIDE, x, y, directions: directions[side] })
        // Otherwise it takes one line only, and the next one runs through boxes.
        pin.setExclusive(false)
      }
      shapes.set(node.key, shape)
    }
    const end = (key: string, wanted: Side | undefined): ConnEndLike => {
      const middle = MIDDLES.find(([side]) => side === wanted)
      if (!middle) return { shape: shapes.get(key)!, pin: ANY_SIDE }
      const [side, shareX, shareY] = middle
      const { x, y, w, h } = nodes.find((node) => node.key === key)!
      return { x: x + shareX * w, y: y + shareY * h, directions: directions[side] }
    }
    const lines = edges.map((edge): [RouteEdge, ConnRef] => [
      edge,
      router.addConnector(end(edge.from, edge.fromSide), end(edge.to, edge.toSide))
    ])
    router.processTransaction()
    return new Map(lines.map(([edge, line]) => [edge, line.displayRoute()]))
  } finally {
    router.delete()
  }
}

/** Looked at one after the other, from where the label is. */
const LABEL_STEPS = Array.from(
  { length: 19 },
  (_, step) => (step % 2 === 0 ? -1 : 1) * Math.ceil(step / 2) * 0.05
)

/** As far along the line as it was, or a little further where a box stands there now. */
function placeLabel(
  route: Route,
  { w, h, percentage }: NonNullable<RouteEdge["label"]>,
  nodes: readonly RouteNode[]
): Point {
  const places = LABEL_STEPS.map((step) => percentage + step)
    .filter((share) => share >= 0 && share <= 1)
    .map((share) => pointAlong(route, share))
  const isFree = ({ x, y }: Point) =>
    nodes.every(
      (node) =>
        x + w / 2 <= node.x ||
        x - w / 2 >= node.x + node.w ||
        y + h / 2 <= node.y ||
        y - h / 2 >= node.y + node.h
    )
  return places.find(isFree) ?? places[0] ?? pointAlong(route, 0.5)
}
