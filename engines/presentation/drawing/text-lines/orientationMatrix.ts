/*
 * Gives the matrix that turns a text within its frame: its own rotation about the centre of the
 * text, followed by the quarter turn of vertical text.
 */
import { quarterTurn } from "../layout/body/resolveTextDimensions.ts"
import type { AnchoredTextLayout } from "../layout/body/TextLayout.ts"
import { textCentre } from "../layout/drawing/orientTextBody.ts"
import { type Matrix, multiplyMatrices } from "../markup/matrix.ts"
import { turnAbout } from "../markup/turnAbout.ts"
import type { RendererTextBody } from "../model/RendererText.ts"

/** What `orientTextBody` writes around a text, as a matrix. */
export function orientationMatrix(
  { bodyProperties }: RendererTextBody,
  layout: AnchoredTextLayout
): Matrix {
  const { x, y } = textCentre(layout)
  const turn = turnAbout(bodyProperties.rotation, x, y)
  switch (quarterTurn(bodyProperties.vert)) {
    case "none":
      return turn
    case "clockwise":
      // Sends (x, y) to (originalWidth - y, x), so the text begins at the top right and runs down.
      return multiplyMatrices([0, 1, -1, 0, layout.originalWidth, 0], turn)
    case "anticlockwise":
  }
  // Sends (x, y) to (y, originalHeight - x), so it begins at the bottom left and runs up.
  return multiplyMatrices([0, -1, 1, 0, 0, layout.originalHeight], turn)
}
