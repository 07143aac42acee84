/*
 * Takes a deck from its model to the finished PDF. One after another, the slides are drawn as SVG,
 * relieved of needless pixels, given pictures for their emoji, rasterised and packed. The text
 * lines that come with each drawing skip these steps and go straight to the PDF's text layer.
 */
import {
  createOpentypeSetup,
  createPresentationRenderOptions,
  type PptxSourceModel,
  type PresentationFontFace,
  renderPptxSourceModelToSvg,
  slideNumbersOf
} from "#engines/presentation/index.ts"
import { createPresentationPdf, type PdfSlide } from "./createPresentationPdf.ts"
import { packPixels } from "./packPixels.ts"
import { rasterizeSlide } from "./rasterizeSlide.ts"
import { type RasterizerModule, startRasterizer } from "./startRasterizer.ts"
import { type DrawEmoji, withEmojiPictures } from "./withEmojiPictures.ts"
import { type ShrinkPicture, withSmallPictures } from "./withSmallPictures.ts"

export interface PdfContent {
  readonly fonts: readonly PresentationFontFace[]
  readonly model: PptxSourceModel
  readonly rasterizer: RasterizerModule
  readonly drawEmoji: DrawEmoji
  readonly shrinkPicture: ShrinkPicture
  readonly textFont: PresentationFontFace["data"]
  readonly title: string | undefined
}

export async function renderPresentationPdf({
  fonts,
  model,
  rasterizer,
  drawEmoji,
  shrinkPicture,
  textFont,
  title
}: PdfContent): Promise<Uint8Array> {
  const options = {
    ...createPresentationRenderOptions(fonts),
    leavesOutFar: true,
    withTextLines: true
  }
  // Has to be done before the first slide is rasterised.
  await startRasterizer(rasterizer)
  // These letters have the widths that were measured, unlike those of the faces' own files.
  const fontFiles = (await createOpentypeSetup(options))?.fontResolver.fontFiles?.() ?? []
  const slides: PdfSlide[] = []
  for (const slideNumber of slideNumbersOf(model)) {
    const report = await renderPptxSourceModelToSvg(model, { ...options, slides: [slideNumber] })
    const [drawn] = report.slides
    if (!drawn) throw new Error(`Slide ${slideNumber} could not be rendered.`)
    // Emoji come second, so their pictures are neither shrunk nor counted here.
    const small = await withSmallPictures(drawn.svg, shrinkPicture)
    const svg = await withEmojiPictures(small, drawEmoji)
    // The size stays in the slide's own pixels, which the text lines use, too: 960 wide where the
    // picture may have 1920.
    const { pixels, ...size } = rasterizeSlide(svg, fontFiles)
    slides.push({ ...size, picture: await packPixels(pixels), textLines: drawn.textLines ?? [] })
  }
  return await createPresentationPdf(slides, textFont, title)
}
