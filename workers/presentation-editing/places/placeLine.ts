import type {
  EditorCommand,
  PresetGeometry,
  SourceGeometry,
  SourceHandle
} from "#engines/presentation/index.ts"
import type { Box } from "../../diagram-router/routeGeometry.ts"
import { elbowBetween, SMALLEST_FRAME } from "./elbowLines.ts"
import { type LineEnds, type LineFrame, lineFrameOf } from "./lineEnds.ts"
import type { Place } from "./placesOf.ts"

/** A line between two points of the slide, in EMU. */
export function placeLine(
  handle: SourceHandle,
  { transform, written }: Place,
  ends: LineEnds,
  { rotation, ...frame }: TurnedFrame = lineFrameOf(ends, transform.rotation)
): EditorCommand {
  const { flipHorizontal, flipVertical, ...place } = frame
  const turned = rotation === undefined ? {} : { rotation }
  return {
    kind: "setShapeTransform",
    handle,
    ...written({ ...transform, ...place, ...turned }),
    flipHorizontal,
    flipVertical
  }
}

interface TurnedFrame extends LineFrame {
  readonly rotation?: number
}

/** What the ends of a line are glued to, as boxes of the slide. */
export type GluedBoxes = { readonly [End in keyof LineEnds]?: Box | undefined }

export interface ElbowLine {
  readonly frame: Required<TurnedFrame>
  readonly geometry: PresetGeometry
}

const ELBOW = /^(bent|curved)Connector([2-5])$/
const HALF_TURN = 10_800_000

/**
 * The form in which a line with corners leaves one box and reaches the other from outside. Undefined for other
 * lines, and for one whose form will do: its corner may be where somebody has put it.
 */
export function fitElbow(
  geometry: SourceGeometry | undefined,
  rotation: number | undefined,
  { start, end }: LineEnds,
  boxes: GluedBoxes
): ElbowLine | undefined {
  const preset = geometry && "preset" in geometry ? geometry : undefined
  const [, look, pieces] = ELBOW.exec(preset?.preset ?? "") ?? []
  if (look === undefined || (!boxes.start && !boxes.end)) return undefined
  const [from, to] = [
    { point: start, box: boxes.start },
    { point: end, box: boxes.end }
  ]
  const elbow = elbowBetween(from, to, Number(pieces))
  const { adjustValues } = elbow
  const isPlain = Object.keys(adjustValues).length === 0
  const isInFrame = Object.values(preset?.adjustValues ?? {}).every(
    (share) => share >= 0 && share <= 100_000
  )
  const isSameWay = ((rotation ?? 0) - elbow.rotation) % HALF_TURN === 0
  if (Number(pieces) === elbow.pieces && isPlain && isInFrame && isSameWay) return undefined
  const frame = lineFrameOf({ start, end }, elbow.rotation)
  return {
    frame: { ...(isPlain ? frame : withSmallestSize(frame)), rotation: elbow.rotation },
    geometry: {
      preset: `${look}Connector${elbow.pieces}`,
      ...(!isPlain && { adjustValues })
    }
  }
}

/** A frame without any width has no place for corners beside it. */
function withSmallestSize({ width, height, ...frame }: LineFrame): LineFrame {
  const [isFlat, isLow] = [width < SMALLEST_FRAME, height < SMALLEST_FRAME]
  return {
    ...frame,
    width: Math.max(width, SMALLEST_FRAME),
    height: Math.max(height, SMALLEST_FRAME),
    flipHorizontal: !isFlat && frame.flipHorizontal,
    flipVertical: !isLow && frame.flipVertical
  }
}
