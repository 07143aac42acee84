/*
 * Turns a drawing made of letters into cells on a square frame, and gives the pose of a column at
 * a moment. A cell carries its column as `slice`, and both pose functions take that number with
 * the seconds since the motion began. Nothing is kept between frames: the same slice and time give
 * the same pose.
 */
import type { StateIcon } from "../looks/pixels.ts"
import { clamp, evaluateCurve, smoothstep } from "./maths.ts"
import { STATE_ICON_BUILD, STATE_ICON_FRAME } from "./settings.ts"
import type { Paint } from "./voxels.ts"

export interface IconCell {
  readonly x: number
  readonly y: number
  /** Its column: the icon comes and goes column by column. */
  readonly slice: number
  readonly paint: Paint
}

/** Small cubes for the picture of a state. */
export const getStateIconCells = ({ left, top, rows }: StateIcon): readonly IconCell[] =>
  rows.flatMap((letters, row) =>
    Array.from(letters).flatMap((letter, column) =>
      letter === "."
        ? []
        : {
            x: -STATE_ICON_FRAME.size / 2 + left + column + 0.5,
            y: STATE_ICON_FRAME.bottom + STATE_ICON_FRAME.size - (top + row + 0.5),
            slice: column,
            paint: letter as Paint
          }
    )
  )

export interface SlicePose {
  /** About the slice's own middle, in radians. */
  readonly angle: number
  readonly scale: number
}

export function getIconBuildPose(slice: number, since: number): SlicePose {
  const { sliceDelay, sliceTime, sliceCurve, appearTime } = STATE_ICON_BUILD
  // Each column starts 0.05 seconds after the one before. At 0.2 seconds slice 3 has a local time
  // of 0.05, a ninth of its 0.45 second turn. Before a column's start the local time is negative.
  const local = since - slice * sliceDelay
  const turned = evaluateCurve(sliceCurve, clamp(local / sliceTime))
  return { angle: Math.PI * (1 - turned), scale: smoothstep(local, 0, appearTime) }
}

export function getIconLeavePose(slice: number, since: number): SlicePose {
  const { sliceDelay, sliceCurve, outSliceTime } = STATE_ICON_BUILD
  const local = since - slice * sliceDelay
  const turned = evaluateCurve(sliceCurve, clamp(local / outSliceTime))
  // Full size for the first half of the turn, gone at three quarters: at 0.6 turned the scale is
  // 0.6.
  return { angle: -Math.PI * turned, scale: 1 - clamp((turned - 0.5) / 0.25) }
}

/** Until its last slice stands, or is gone. */
export const ICON_SECONDS =
  STATE_ICON_FRAME.size * STATE_ICON_BUILD.sliceDelay + STATE_ICON_BUILD.sliceTime
