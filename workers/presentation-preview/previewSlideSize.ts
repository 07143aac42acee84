const PRESENTATION_RENDER_WIDTH_PX = 960
/** Of a slide without a size, and of one that no page could show. */
const USUAL_RATIO = 9 / 16

/** In pixels. */
export function previewSlideSize(
  slideSize: { readonly width: number; readonly height: number } | undefined
): { readonly width: number; readonly height: number } {
  const own = slideSize ? slideSize.height / slideSize.width : Number.NaN
  const ratio = own >= 0.1 && own <= 10 ? own : USUAL_RATIO
  const width = PRESENTATION_RENDER_WIDTH_PX
  return { width, height: Math.round(width * ratio) }
}
