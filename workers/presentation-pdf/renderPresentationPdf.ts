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
import { type DrawEmoji, withEmojiPictures } from "./withEmojiPictures.ts"

export interface PdfContent {
  readonly fonts: readonly PresentationFontFace[]
  readonly model: PptxSourceModel
  readonly rasterizer: RasterizerModule
  readonly drawEmoji: DrawEmoji
  readonly textFont: PresentationFontFace["data"]
  readonly title: string | undefined
}

export async function renderPresentationPdf({
  fonts,
  model,
  rasterizer,
  drawEmoji,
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
    const svg = await withEmojiPictures(drawn.svg, drawEmoji)
    const { pixels, ...size } = rasterizeSlide(svg, fontFiles)
    slides.push({ ...size, picture: await packPixels(pixels), textLines: drawn.textLines ?? [] })
  }
  return await createPresentationPdf(slides, textFont, title)
}
