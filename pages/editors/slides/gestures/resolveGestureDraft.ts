/*
 * Turns a handle and the way of the pointer into a placement, and carries that over to the rest of
 * the selection. resolveGestureDraft starts from the placement at the beginning of the gesture and
 * the whole delta, so errors don't add up from move to move. gesturePlacementFor hands the
 * resulting draft to the grabbed element and shifts the others by as much as the draft's box has
 * shifted.
 */
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import {
  type Delta,
  FREE_LINE,
  type Gesture,
  type HandleAnchor,
  type Modifiers,
  type Placement
} from "./Gesture.ts"
import { fitLineEnds, lineBox, straightenedEnd } from "./lines.ts"
import { centreOf, normalizedRotation, turned } from "./turning.ts"

const ROTATION_STEP = 15
/** Nothing is made smaller than this by its handles. */
export const MIN_SHAPE_SIZE = 8

/** Where the grabbed element would lie once the pointer has gone that far. */
export function resolveGestureDraft(
  gesture: Gesture,
  delta: Delta,
  { constrain }: Pick<Modifiers, "constrain">
): Placement {
  const { handle, initial, elementIds } = gesture
  switch (handle.kind) {
    case "move": {
      const moved = movedBy(initial, constrain ? alongOneAxis(delta) : delta)
      // Who drags a line away alone takes it off what it was glued to.
      return moved.lineEnds && elementIds.length === 1
        ? { ...moved, lineConnections: FREE_LINE }
        : moved
    }
    case "rotate":
      return { ...initial, rotation: rotatedAngle(gesture, delta.x, delta.y, constrain) }
    case "lineEnd":
    case "diagramEnd": {
      if (!initial.lineEnds) return initial
      const fixed = initial.lineEnds[handle.end === "start" ? "end" : "start"]
      const { x, y } = initial.lineEnds[handle.end]
      const free = { x: x + delta.x, y: y + delta.y }
      const dragged = constrain ? straightenedEnd(fixed, free) : free
      const lineEnds = { ...initial.lineEnds, [handle.end]: dragged }
      // The box is derived from the new ends, so the two can't drift apart.
      return { ...initial, lineEnds, bounds: lineBox(lineEnds) }
    }
    // The other kinds have returned, so below the switch the handle is known to be a resize and
    // can serve as an anchor.
    case "resize":
  }
  return { ...initial, bounds: resized(initial, handle, delta, constrain) }
}

/** Where an element lies that a gesture carries; null for one that stays. */
export function gesturePlacementFor(
  gesture: Gesture,
  draft: Placement,
  element: Pick<ElementState, "elementId" | "bounds" | "rotation" | "lineEnds" | "lineConnections">
): Placement | null {
  if (!element.bounds || !gesture.elementIds.includes(element.elementId)) return null
  if (element.elementId === gesture.elementId) return draft
  const { x, y } = gesture.initial.bounds
  // The shift is read from the draft rather than the pointer, so a move held to one axis holds for
  // the whole selection.
  return movedBy(placementOf(element, element.bounds), {
    x: draft.bounds.x - x,
    y: draft.bounds.y - y
  })
}

export const placementOf = (
  { rotation, lineEnds, lineConnections }: Omit<Placement, "bounds">,
  bounds: SlideBounds
): Placement => ({
  bounds,
  rotation,
  ...(lineEnds && { lineEnds }),
  ...(lineConnections && { lineConnections })
})

/**
 * Old and new box have the same size, so fitLineEnds moves the ends without stretching the line.
 */
export function movedBy(placement: Placement, { x, y }: Delta): Placement {
  const { bounds, lineEnds } = placement
  const moved = { ...bounds, x: bounds.x + x, y: bounds.y + y }
  return {
    ...placement,
    bounds: moved,
    ...(lineEnds && { lineEnds: fitLineEnds(lineEnds, bounds, moved) })
  }
}

export function rotatedAngle(
  { initial: { bounds, rotation }, initialPointer }: Gesture,
  deltaX: number,
  deltaY: number,
  constrained: boolean
): number {
  const centre = centreOf(bounds)
  const [x, y] = [initialPointer.x - centre.x, initialPointer.y - centre.y]
  // Only the angle between the first and the present pointer counts, so grabbing the handle off
  // its middle makes nothing jump.
  const turn = Math.atan2(y + deltaY, x + deltaX) - Math.atan2(y, x)
  const angle = rotation + (turn * 180) / Math.PI
  // The final angle is rounded, not the turn: a shape at 7 degrees turned by 10 comes to 17 and
  // snaps to 15.
  return normalizedRotation(constrained ? Math.round(angle / ROTATION_STEP) * ROTATION_STEP : angle)
}

const alongOneAxis = ({ x, y }: Delta): Delta =>
  Math.abs(x) >= Math.abs(y) ? { x, y: 0 } : { x: 0, y }

/** The side or corner across from the handle stays where it is, however the box is turned. */
function resized(
  { bounds, rotation }: Placement,
  anchor: HandleAnchor,
  delta: Delta,
  isInProportion: boolean
): SlideBounds {
  const { horizontal, vertical } = anchor
  // The pointer moves in the slide's directions; undoing the rotation tells how far it went along
  // the box's own sides.
  const along = turned(delta, -rotation)
  // An anchor of -1 flips the sign, so pulling the left side left widens the box, and 0 leaves the
  // length alone.
  let width = Math.max(bounds.width + horizontal * along.x, smallest(bounds.width, horizontal))
  let height = Math.max(bounds.height + vertical * along.y, smallest(bounds.height, vertical))
  // A box with an empty side has no proportions to keep, and the ratios would divide by zero.
  if (isInProportion && bounds.width * bounds.height > 0) {
    // The scale at which the shorter side reaches the minimum: 8 / 100 = 0.08 for 200 by 100, so
    // 16 by 8. Capping it at 1 keeps a smaller box from being blown up.
    const least = MIN_SHAPE_SIZE / Math.min(bounds.width, bounds.height)
    const wanted = proportionalScale(anchor, width / bounds.width, height / bounds.height)
    const scale = Math.max(wanted, Math.min(least, 1))
    width = bounds.width * scale
    height = bounds.height * scale
  }
  // The centre moves by half the growth towards the dragged side, which holds the opposite one
  // still. An anchor of 0 gives no shift, so growth there spreads evenly to both sides.
  const grown = turned(
    {
      x: (horizontal * (width - bounds.width)) / 2,
      y: (vertical * (height - bounds.height)) / 2
    },
    rotation
  )
  const centre = centreOf(bounds)
  return {
    x: centre.x + grown.x - width / 2,
    y: centre.y + grown.y - height / 2,
    width,
    height
  }
}

/** The dragged side leads, at a corner the one that changes more. */
export function proportionalScale(
  { horizontal, vertical }: HandleAnchor,
  scaleX: number,
  scaleY: number
): number {
  if (vertical === 0) return scaleX
  if (horizontal === 0) return scaleY
  // Change is the distance from 1, so shrinking to 0.5 outweighs growing to 1.2. When both are
  // equal, the horizontal scale is taken.
  return Math.abs(scaleY - 1) > Math.abs(scaleX - 1) ? scaleY : scaleX
}

/** What is smaller already may stay so. */
const smallest = (length: number, side: number): number =>
  side === 0 ? 0 : Math.min(MIN_SHAPE_SIZE, length)
