/*
 * Copies a tile and checks its alignment, which falls back to "tl" with a warning. `align` must
 * stay after the spread, or the unchecked value would replace the checked one.
 */
import type { PartPath } from "../../../../office-files/index.ts"
import type { ComputedSlide } from "../../../reading/computed/ComputedView.ts"
import type { ImageFillTile } from "../../../reading/paint/SourceFill.ts"
import type { RendererTile } from "../../model/RendererPaint.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptRectangleAlignment } from "./adaptRectangleAlignment.ts"

export function adaptTile(
  tile: ImageFillTile,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath | undefined
): RendererTile {
  return {
    ...tile,
    align: adaptRectangleAlignment(tile.align, "tl", diagnostics, slide, partPath)
  }
}
