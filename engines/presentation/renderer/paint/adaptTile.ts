/*
 * Copies a picture fill's tile for the renderer, with the alignment translated by
 * `adaptRectangleAlignment`, which is also given the diagnostics list.
 */
import type { ComputedSlide } from "../../computed/ComputedView.ts"
import type { PartPath } from "../../package/PackageGraph.ts"
import type { ImageFillTile } from "../../paint/SourceFill.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import type { RendererTile } from "../RendererPaint.ts"
import { adaptRectangleAlignment } from "./adaptRectangleAlignment.ts"

export function adaptTile(
  tile: ImageFillTile,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath | undefined
): RendererTile {
  // The spread has to come first, else the source's own `align` would overwrite the adapted one.
  return {
    ...tile,
    align: adaptRectangleAlignment(tile.align, "tl", diagnostics, slide, partPath)
  }
}
