import type {
  DrawnTable,
  PptxSourceModel,
  ShapeNode,
  SourceTransform
} from "#engines/presentation/index.ts"
import {
  type Box,
  fractionAlong,
  joinRoute,
  type Point,
  pointAlong,
  type Route,
  runsThrough,
  type Side
} from "../../diagram-router/routeGeometry.ts"
import type { RouteRequest, RouteResponse } from "../../diagram-router/RouteRequest.ts"
import type { IntentContext } from "../intents/IntentHandler.ts"
import { movedPoint } from "../places/lineEnds.ts"
import { type Place, placesOf } from "../places/placesOf.ts"
import { sizeOf } from "../state/projectTable.ts"
import { boundsOf, presentationPixelsToEmu } from "../units.ts"
import { edgeRoute } from "./edgeRoute.ts"
import { extentOf, inPixels, meetBoxes } from "./meetBoxes.ts"
import { type Diagram, type DiagramEdge, readDiagrams } from "./readDiagrams.ts"

/** Null when there is no answer in time: then lines follow in a plainer way. */
export type FindRoutes = (request: RouteRequest) => Promise<RouteResponse | null>

/** What diagrams are planned with. */
export type DiagramContext = Pick<IntentContext, "document" | "measureTables" | "findRoutes">

type Slide = PptxSourceModel["slides"][number]

export interface DiagramChange {
  /** Where drawings are to lie that somebody moves. */
  readonly moved: ReadonlyMap<ShapeNode, SourceTransform>
  readonly reconnected?: Reconnection
}

/** One end of a line goes to another box. */
export interface Reconnection {
  readonly edge: ShapeNode
  readonly end: "from" | "to"
  readonly key: string
  /** Where the line was let go; any side will do without. */
  readonly side?: Side | undefined
}

/** What becomes of a line, in slide units. */
export interface PlannedEdge {
  readonly edge: DiagramEdge
  /** Absent for one that keeps its course, or goes along as it is. */
  readonly route?: Route
  /** Where its label lies in the file, and where its middle goes. Absent when somebody moves that, too. */
  readonly label?: {
    readonly shape: ShapeNode
    readonly frame: SourceTransform
    readonly to: Point
  }
}

/** Leads the lines of a slide's diagrams where their boxes go, and around boxes that now stand in their way. */
export async function planDiagrams(
  context: DiagramContext,
  slide: Slide,
  change: DiagramChange
): Promise<readonly PlannedEdge[]> {
  const diagrams = readDiagrams(slide.shapes)
  if (diagrams.length === 0) return []
  const places = await drawnPlaces(context, slide)
  const planned: PlannedEdge[] = []
  for (const diagram of diagrams) {
    planned.push(...(await new DiagramPlan(diagram, places, change).plan(context.findRoutes)))
  }
  return planned
}

/** Tables are as large as their texts make them, whatever their frames say. */
export async function drawnPlaces(
  { document, measureTables }: DiagramContext,
  slide: Slide
): Promise<ReadonlyMap<ShapeNode, Place>> {
  const places = new Map(placesOf(document, slide))
  const slideNumber = document.presentation.slidePartPaths.indexOf(slide.partPath) + 1
  const tables = await measureTables(document, slideNumber)
  for (const [shape, place] of places) {
    const drawn = tables.get(shape)
    if (drawn)
      places.set(shape, { ...place, transform: { ...place.transform, ...sizeInEmu(drawn) } })
  }
  return places
}

export function sizeInEmu(drawn: DrawnTable): Pick<SourceTransform, "width" | "height"> {
  const { width, height } = sizeOf(drawn)
  return { width: presentationPixelsToEmu(width), height: presentationPixelsToEmu(height) }
}

interface Node {
  readonly shape: ShapeNode
  readonly before: SourceTransform
  readonly after: SourceTransform
}

class DiagramPlan {
  readonly #places: ReadonlyMap<ShapeNode, Place>
  readonly #change: DiagramChange
  readonly #nodes = new Map<string, Node>()
  readonly #edges: readonly DiagramEdge[]

  constructor(
    { nodes, edges }: Diagram,
    places: ReadonlyMap<ShapeNode, Place>,
    change: DiagramChange
  ) {
    this.#places = places
    this.#change = change
    for (const [key, shape] of nodes) {
      const before = places.get(shape)?.transform
      if (before) this.#nodes.set(key, { shape, before, after: change.moved.get(shape) ?? before })
    }
    const { reconnected } = change
    this.#edges = edges
      .map((edge) =>
        edge.shape === reconnected?.edge ? { ...edge, [reconnected.end]: reconnected.key } : edge
      )
      .filter(
        ({ shape, from, to }) => places.has(shape) && this.#nodes.has(from) && this.#nodes.has(to)
      )
  }

  async plan(findRoutes: FindRoutes): Promise<readonly PlannedEdge[]> {
    const steps = this.#edges.map((edge) => ({ edge, step: this.#stepOf(edge) }))
    const rerouted = steps.flatMap(({ edge, step }) => (step === "reroute" ? [edge] : []))
    const response = rerouted.length > 0 ? await findRoutes(this.#request(rerouted)) : null
    return steps.flatMap(({ edge, step }): PlannedEdge[] => {
      if (step === "stay") return []
      if (step !== "reroute") return [this.#carry(edge, step)]
      const found = response?.edges.find(({ n, route }) => n === edge.number && route.length > 1)
      const corners = found?.route.map(([x, y]) => ({ x, y }))
      const route = this.#join(edge, corners)
      const [x, y] = found?.label ?? []
      const middle = x === undefined || y === undefined ? pointAlong(route, 0.5) : { x, y }
      return [{ edge, route, ...this.#label(edge, () => middle) }]
    })
  }

  /** How far a line goes along with its boxes, or what else it does. */
  #stepOf(edge: DiagramEdge): "stay" | "reroute" | Point {
    if (edge.shape === this.#change.reconnected?.edge) return "reroute"
    const route = this.#routeOf(edge)
    const [from, to] = [edge.from, edge.to].map((key) => {
      const { before, after } = this.#nodes.get(key)!
      return shiftBetween(before, after)
    })
    const isCarried = from && to && isSameShift(from, to)
    if (!isCarried) return "reroute"
    if (isSameShift(from, NOWHERE)) {
      // Who drags a line alone wants it elsewhere.
      const own = this.#change.moved.get(edge.shape)
      if (own) return shiftBetween(this.#places.get(edge.shape)!.transform, own) ?? "stay"
      return this.#isBlocked(route, route) ? "reroute" : "stay"
    }
    return this.#isBlocked(route, shifted(route, from)) ? "reroute" : from
  }

  /** Whether a box stands in the way of a line that did not run through it before. */
  #isBlocked(before: Route, after: Route): boolean {
    return [...this.#nodes.values()].some(
      (node) =>
        runsThrough(after, extentOf(node.after)) && !runsThrough(before, extentOf(node.before))
    )
  }

  #request(rerouted: readonly DiagramEdge[]): RouteRequest {
    const { reconnected } = this.#change
    return {
      nodes: Array.from(this.#nodes, ([key, { after }]) => {
        const { x, y, width: w, height: h } = extentOf(after)
        return { key, x, y, w, h }
      }),
      edges: this.#edges.map(({ number: n, from, to, shape, label }) => {
        const route = this.#routeOf({ shape })
        const labelFrame = label && this.#places.get(label)?.transform
        const box = labelFrame && boundsOf(labelFrame)
        const side = reconnected?.edge === shape ? reconnected.side : undefined
        return {
          n,
          from,
          to,
          ...(side && { [`${reconnected!.end}Side`]: side }),
          route: route.map(({ x, y }) => [x, y] as const),
          ...(box && {
            label: {
              w: box.width,
              h: box.height,
              percentage: route.length > 1 ? fractionAlong(route, centreOf(box)) : 0.5
            }
          })
        }
      }),
      reroute: rerouted.map(({ number }) => number)
    }
  }

  #routeOf({ shape }: Pick<DiagramEdge, "shape">): Route {
    const { transform } = this.#places.get(shape)!
    return edgeRoute(shape, transform).map(inPixels)
  }

  /** Routers know boxes alone; a line goes on to the outline of what is drawn there. */
  #join(edge: DiagramEdge, found: Route | undefined): Route {
    if (edge.from === edge.to) {
      const { before, after } = this.#nodes.get(edge.from)!
      const frame = this.#places.get(edge.shape)!.transform
      const loop = edgeRoute(edge.shape, frame)
      return loop.map((point) => inPixels(movedPoint(point, before, after)))
    }
    const [from, to] = [edge.from, edge.to].map((key) => {
      const { shape, after } = this.#nodes.get(key)!
      return { shape, frame: after }
    })
    const { start, end } = meetBoxes(from!, to!, found)
    return joinRoute(start, end, found?.slice(1, -1) ?? [])
  }

  #carry(edge: DiagramEdge, shift: Point): PlannedEdge {
    const isMoved = this.#change.moved.has(edge.shape)
    return {
      edge,
      ...(!isMoved && { route: shifted(this.#routeOf(edge), shift) }),
      ...this.#label(edge, ({ x, y }) => ({ x: x + shift.x, y: y + shift.y }))
    }
  }

  #label({ label }: DiagramEdge, move: (centre: Point) => Point): Pick<PlannedEdge, "label"> {
    const frame = label && this.#places.get(label)?.transform
    if (!label || !frame || this.#change.moved.has(label)) return {}
    return { label: { shape: label, frame, to: move(centreOf(boundsOf(frame))) } }
  }
}

export const centreOf = ({ x, y, width, height }: Box): Point => ({
  x: x + width / 2,
  y: y + height / 2
})

const shifted = (route: Route, by: Point): Route =>
  route.map(({ x, y }) => ({ x: x + by.x, y: y + by.y }))

const NOWHERE: Point = { x: 0, y: 0 }

/** In slide units. Undefined for a frame that is resized or turned. */
function shiftBetween(before: SourceTransform, after: SourceTransform): Point | undefined {
  const isSame =
    isClose(before.width, after.width) &&
    isClose(before.height, after.height) &&
    (before.rotation ?? 0) === (after.rotation ?? 0)
  const shift = { x: after.offsetX - before.offsetX, y: after.offsetY - before.offsetY }
  return isSame ? inPixels(shift) : undefined
}

/** In EMU: pages count in slide units, and what they send is rounded. */
const isClose = (one: number, other: number): boolean => Math.abs(one - other) <= 2

const isSameShift = (one: Point, other: Point): boolean =>
  Math.hypot(one.x - other.x, one.y - other.y) < 0.01
