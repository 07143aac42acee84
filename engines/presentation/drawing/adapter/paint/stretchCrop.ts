import type { StretchRectangle } from "../../../reading/paint/SourceFill.ts"
import type { RendererCrop } from "../../model/RendererPaint.ts"

const NO_CROP: RendererCrop = { left: 0, top: 0, right: 0, bottom: 0 }

/** A picture that reaches beyond its box is cropped by the rest; one that is inset has a negative crop. */
export function stretchCrop(
  crop: RendererCrop | undefined,
  stretch: StretchRectangle | undefined
): RendererCrop | undefined {
  if (!stretch) return crop
  const { left, top, right, bottom } = crop ?? NO_CROP
  const across = (1 - left - right) / (1 - stretch.left - stretch.right)
  const down = (1 - top - bottom) / (1 - stretch.top - stretch.bottom)
  // Insets that leave nothing of the box.
  if (!(across > 0 && across < Infinity && down > 0 && down < Infinity)) return crop
  return {
    left: left - stretch.left * across,
    top: top - stretch.top * down,
    right: right - stretch.right * across,
    bottom: bottom - stretch.bottom * down
  }
}
