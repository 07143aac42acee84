import type { PptxSourceModel, SourceTransform } from "#engines/presentation/index.ts"
import type { SlideNumberPosition } from "#shared/records/presentations/intents/slideIntents.ts"

type Frame = Pick<SourceTransform, "offsetX" | "offsetY" | "width" | "height">
type NumberFrame = { readonly [Side in keyof Frame]: number }
type SlideSize = NonNullable<PptxSourceModel["presentation"]["slideSize"]>

export const USUAL_POSITION: SlideNumberPosition = "bottomRight"

/** For decks that have no place for them, in EMU. */
export function slideNumberFrame(size: SlideSize, position: SlideNumberPosition): NumberFrame {
  const [width, height] = [Math.round(size.width * 0.2), Math.round(size.height * 0.06)]
  const corner = { offsetX: farthestMargin(size), offsetY: Math.round(size.height * 0.03) }
  return placeSlideNumber({ ...corner, width, height }, size, position)
}

/** Where it had lain, as seen from another side of the slide. */
export function placeSlideNumber(
  { offsetX, offsetY, width, height }: NumberFrame,
  size: SlideSize,
  position: SlideNumberPosition
): NumberFrame {
  const [right, bottom] = [size.width - width, size.height - height]
  // In the middle it has no margin that would suit a side.
  const marginX = Math.min(offsetX, right - offsetX, farthestMargin(size))
  const marginY = Math.min(offsetY, bottom - offsetY)
  const [vertical, horizontal] = partsOf(position)
  const places = { left: marginX, center: Math.round(right / 2), right: right - marginX }
  return {
    offsetX: places[horizontal],
    offsetY: vertical === "top" ? marginY : bottom - marginY,
    width,
    height
  }
}

const farthestMargin = ({ width }: SlideSize): number => Math.round(width * 0.07)

export function slideNumberPosition(frame: NumberFrame, size: SlideSize): SlideNumberPosition {
  const x = (frame.offsetX + frame.width / 2) / size.width
  const isTop = frame.offsetY + frame.height / 2 < size.height / 2
  const horizontal = x < 1 / 3 ? "Left" : x > 2 / 3 ? "Right" : "Center"
  return `${isTop ? "top" : "bottom"}${horizontal}`
}

/** A number stands at the side of its box on which the box lies. */
export const alignOf = (position: SlideNumberPosition): "left" | "center" | "right" =>
  partsOf(position)[1]

function partsOf(position: SlideNumberPosition) {
  const vertical = position.startsWith("top") ? "top" : "bottom"
  const horizontal = position.slice(vertical.length).toLowerCase() as "left" | "center" | "right"
  return [vertical, horizontal] as const
}
