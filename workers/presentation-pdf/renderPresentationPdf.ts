import {
  createOpentypeSetup,
  createPresentationRenderOptions,
  type PptxSourceModel,
  type PresentationFontFace,
  renderPptxSourceModelToSvg
} from "#engines/presentation/index.ts"
import { createPresentationPdf, type PdfSlide } from "./createPresentationPdf.ts"
import { packPixels } from "./packPixels.ts"
import { rasterizeSlide } from "./rasterizeSlide.ts"
import { type RasterizerModule, startRasterizer } from "./startRasterizer.ts"

export interface PdfContent {
  readonly fonts: readonly PresentationFontFace[]
  readonly model: PptxSourceModel
  readonly rasterizer: RasterizerModule
  readonly textFont: PresentationFontFace["data"]
  readonly title: string | undefined
}

export async function renderPresentationPdf({
  fonts,
  model,
  rasterizer,
  textFont,
  title
}: PdfContent): Promise<Uint8Array> {
  const options = {
    ...createPresentationRenderOptions(fonts),
    leavesOutFar: true,
    withTextLines: true
  }
  await startRasterizer(rasterizer)
  // These letters have the widths that were measured, unlike those of the faces' own files.
  const fontFiles = (await createOpentypeSetup(options))?.fontResolver.fontFiles?.() ?? []
  const slides: PdfSlide[] = []
  for (let slideNumber = 1; slideNumber <= model.slides.length; slideNumber++) {
    const report = await renderPptxSourceModelToSvg(model, { ...options, slides: [slideNumber] })
    const [drawn] = report.slides
    if (!drawn) throw new Error(`Slide ${slideNumber} could not be rendered.`)
    const { pixels, ...size } = rasterizeSlide(drawn.svg, fontFiles)
    slides.push({ ...size, picture: await packPixels(pixels), textLines: drawn.textLines ?? [] })
  }
  return await createPresentationPdf(slides, textFont, title)
}
