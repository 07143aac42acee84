/*
 * Glues the ends of lines to sites on shapes and keeps them there when the shapes change. For a
 * dragged end, glueGestureDraft searches with gluePoint and returns a draft whose ends, box and
 * connections agree. For moved shapes, followingLineEnds carries their sites along with
 * sitesInFrame and derives new ends for the lines that hang on them. A connection is an element's
 * id and an index into its sites, so the order of the sites must be kept.
 */
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import type { Gesture, LineConnections, LineEnds, Modifiers, Placement } from "./Gesture.ts"
import { distance, isStraightLine, lineBox } from "./lines.ts"
import { centreOf, turned } from "./turning.ts"

export type ConnectionTarget = Pick<ElementState, "elementId" | "connectionSites">
type Connection = NonNullable<LineConnections["start"]>
type Frame = Pick<Placement, "bounds" | "rotation">

export interface GluedPoint {
  readonly point: SlidePoint
  /**
   * Left out when no site was taken, which tells a free point from a glued one.
   */
  readonly connection?: Connection
}

/** In pixels of the screen. */
export const CONNECTION_SITE_SNAP_RADIUS = 12
export const STRAIGHT_LINE_TOLERANCE = 1
/**
 * Also in screen pixels, and wider than the snap radius, so sites show before the end jumps to
 * one.
 */
const CONNECTION_SITE_REVEAL_RADIUS = 40

const ENDS = ["start", "end"] as const

/** Where places of a shape go when it is moved, turned or sized. */
export function sitesInFrame(
  sites: readonly SlidePoint[],
  from: Frame,
  to: Frame
): readonly SlidePoint[] {
  // A side without length has no ratio to scale by, so offsets along it keep their size.
  const scaleX = from.bounds.width === 0 ? 1 : to.bounds.width / from.bounds.width
  const scaleY = from.bounds.height === 0 ? 1 : to.bounds.height / from.bounds.height
  const [before, after] = [centreOf(from.bounds), centreOf(to.bounds)]
  return sites.map(({ x, y }) => {
    // Sizes are measured along the shape's own sides, so the old rotation is undone before scaling
    // and the new one applied after it. The other order would skew the places of a turned shape.
    const inside = turned({ x: x - before.x, y: y - before.y }, -from.rotation)
    const place = turned({ x: inside.x * scaleX, y: inside.y * scaleY }, to.rotation)
    return { x: after.x + place.x, y: after.y + place.y }
  })
}

/** The nearest place where a line can be glued, or the point itself where none is in reach. */
export function gluePoint(
  point: SlidePoint,
  targets: readonly ConnectionTarget[],
  radius: number,
  accepts: (site: SlidePoint) => boolean = () => true
): GluedPoint {
  let glued: GluedPoint = { point }
  let nearest = radius
  for (const { elementId, connectionSites = [] } of targets) {
    for (const [siteIndex, site] of connectionSites.entries()) {
      const away = distance(point, site)
      // A site exactly at the radius still counts, and a later one replaces an earlier one at the
      // same distance. A refused site leaves the nearest distance as it was, so an accepted one
      // farther away can still win.
      if (away > nearest || !accepts(site)) continue
      nearest = away
      glued = { point: site, connection: { elementId, siteIndex } }
    }
  }
  return glued
}

/** Those that show where a line can be glued to them. */
export const connectionTargetsNear = (
  point: SlidePoint,
  targets: readonly ConnectionTarget[],
  slideUnitsPerScreenPixel: number
): readonly ConnectionTarget[] =>
  targets.filter(({ connectionSites = [] }) =>
    connectionSites.some(
      (site) => distance(point, site) <= CONNECTION_SITE_REVEAL_RADIUS * slideUnitsPerScreenPixel
    )
  )

/** Glues the end of a line that is dragged. Everything else passes as it is. */
export function glueGestureDraft(
  { handle }: Pick<Gesture, "handle">,
  draft: Placement,
  targets: readonly ConnectionTarget[],
  slideUnitsPerScreenPixel: number,
  { constrain }: Pick<Modifiers, "constrain">
): Placement {
  const { lineEnds, lineConnections } = draft
  if (handle.kind !== "lineEnd" || !lineEnds || !lineConnections) return draft
  const fixed = lineEnds[handle.end === "start" ? "end" : "start"]
  const tolerance = STRAIGHT_LINE_TOLERANCE * slideUnitsPerScreenPixel
  const { point, connection } = gluePoint(
    lineEnds[handle.end],
    targets,
    CONNECTION_SITE_SNAP_RADIUS * slideUnitsPerScreenPixel,
    (site) => !constrain || isStraightLine(fixed, site, tolerance)
  )
  const ends = { ...lineEnds, [handle.end]: point }
  // The dragged end's old connection is dropped first; otherwise an end pulled out of reach would
  // stay glued.
  const { [handle.end]: _, ...kept } = lineConnections
  return {
    bounds: lineBox(ends),
    rotation: draft.rotation,
    lineEnds: ends,
    lineConnections: { ...kept, ...(connection && { [handle.end]: connection }) }
  }
}

export interface FollowingLine {
  readonly elementId: string
  readonly lineEnds: LineEnds
}

/** The lines that stay, but hang on shapes that are moved. */
export function followingLineEnds(
  elements: readonly ElementState[],
  movedPlacement: (element: ElementState) => Frame | null
): readonly FollowingLine[] {
  const sites = new Map<string, readonly SlidePoint[]>()
  for (const element of elements) {
    const { elementId, bounds, rotation, connectionSites } = element
    // Null stands for a shape that stays, whose sites need no new places.
    const to = bounds && connectionSites ? movedPlacement(element) : null
    if (bounds && connectionSites && to) {
      sites.set(elementId, sitesInFrame(connectionSites, { bounds, rotation }, to))
    }
  }
  if (sites.size === 0) return []
  return elements.flatMap((line) => {
    const { elementId, lineEnds, lineConnections } = line
    if (!lineEnds || !lineConnections) return []
    const isGlued = ENDS.some((end) => sites.has(lineConnections[end]?.elementId ?? ""))
    // A line that is moved itself has its own placement already, so it is not given ends here as
    // well.
    if (!isGlued || movedPlacement(line)) return []
    return [{ elementId, lineEnds: gluedLineEnds(lineEnds, lineConnections, sites) }]
  })
}

function gluedLineEnds(
  lineEnds: LineEnds,
  connections: LineConnections,
  sites: ReadonlyMap<string, readonly SlidePoint[]>
): LineEnds {
  const follow = (end: keyof LineEnds): SlidePoint => {
    const { elementId = "", siteIndex = -1 } = connections[end] ?? {}
    // An end stays put when its shape did not move or has no site with that number.
    return sites.get(elementId)?.[siteIndex] ?? lineEnds[end]
  }
  return { start: follow("start"), end: follow("end") }
}
