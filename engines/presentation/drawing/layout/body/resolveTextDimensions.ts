/*
 * Gives the size and margins of the room a text is laid out in, seen along its own lines.
 * quarterTurn sorts a direction into one of three turns, and for turned text resolveTextDimensions
 * swaps the sides of the frame and hands each margin to the side where it ends up.
 */
import type { TextDirection } from "../../../reading/text/TextBody.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererGeometry } from "../../model/RendererSlide.ts"
import type { RendererBodyProperties } from "../../model/RendererText.ts"
import { getTextRectInsets } from "../../shapes/textRectInsets.ts"

/** In pixels. The frame of turned text is turned, too. */
export interface TextDimensions {
  readonly width: number
  readonly height: number
  readonly marginLeftPx: number
  readonly marginRightPx: number
  readonly marginTopPx: number
  readonly marginBottomPx: number
}

export type Quarter = "none" | "clockwise" | "anticlockwise"

/** How the lines of a text are turned. */
export function quarterTurn(vert: TextDirection): Quarter {
  if (vert === "horz") return "none"
  // Whatever is neither horz nor vert270 counts as clockwise, eaVert for one.
  return vert === "vert270" ? "anticlockwise" : "clockwise"
}

export function resolveTextDimensions(
  body: RendererBodyProperties,
  originalWidth: number,
  originalHeight: number,
  geometry?: RendererGeometry
): TextDimensions {
  // Asked for with the unturned size, as the body's margins, too, belong to the unturned frame.
  const inset = getTextRectInsets(geometry, originalWidth, originalHeight)
  const left = emuToPixels(body.marginLeft) + inset.left
  const right = emuToPixels(body.marginRight) + inset.right
  const top = emuToPixels(body.marginTop) + inset.top
  const bottom = emuToPixels(body.marginBottom) + inset.bottom
  const quarter = quarterTurn(body.vert)
  if (quarter === "none") {
    return {
      width: originalWidth,
      height: originalHeight,
      marginLeftPx: left,
      marginRightPx: right,
      marginTopPx: top,
      marginBottomPx: bottom
    }
  }
  const isClockwise = quarter === "clockwise"
  return {
    width: originalHeight,
    height: originalWidth,
    marginLeftPx: isClockwise ? top : bottom,
    marginRightPx: isClockwise ? bottom : top,
    marginTopPx: isClockwise ? right : left,
    marginBottomPx: isClockwise ? left : right
  }
}
