/*
 * Computes the styles for the two layers of a picture: the frame, which is placed and turned, and
 * the image within it, which is enlarged and shifted to hide what is cut away. All lengths are
 * percentages of the parent, so they follow the zoom without being computed again.
 */
import type { CSSProperties } from "react"
import type { SpreadsheetImage } from "#engines/spreadsheet/index.ts"
import { getTurnedFrameStyle } from "../overlays/turnedFrameStyle.ts"

const percent = (fraction: number): string => `${fraction * 100}%`

/** Where a picture lies in its overlay. */
export function getPictureFrameStyle({
  flipHorizontal,
  flipVertical,
  frame,
  rotation
}: Pick<
  SpreadsheetImage,
  "flipHorizontal" | "flipVertical" | "frame" | "rotation"
>): CSSProperties {
  // CSS applies the rightmost function first, so the picture is flipped along its own axes and
  // then turned.
  const transform = `rotate(${rotation}deg) scale(${flipHorizontal ? -1 : 1}, ${flipVertical ? -1 : 1})`
  if (!frame) return getTurnedFrameStyle(transform, rotation)
  return {
    position: "absolute",
    left: percent(frame.left),
    top: percent(frame.top),
    width: percent(frame.width),
    height: percent(frame.height),
    transform
  }
}

/** Of an image so much larger than its frame that only what isn't cut away fills it. */
export function getCroppedImageStyle(crop: SpreadsheetImage["crop"]): CSSProperties {
  const { top, right, bottom, left } = crop ?? { top: 0, right: 0, bottom: 0, left: 0 }
  // The share that stays visible. Opposite cuts must add up to less than 1, since the sizes are
  // divided by it. With 0.25 cut on the left and right it is 0.5, which gives a width of 200% and
  // a left of -50%.
  const width = 1 - left - right
  const height = 1 - top - bottom
  return {
    position: "absolute",
    width: percent(1 / width),
    height: percent(1 / height),
    left: percent(-left / width),
    top: percent(-top / height)
  }
}
