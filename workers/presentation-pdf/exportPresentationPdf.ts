import { readPptx } from "#engines/presentation/index.ts"
import { type FontSources, loadDeckFaces } from "../presentation-fonts/loadDeckFaces.ts"
import { checkDeckLimits } from "../presentation-limits/checkDeckLimits.ts"
import type { RasterizerModule } from "./startRasterizer.ts"
import type { DrawEmoji } from "./withEmojiPictures.ts"
import type { ShrinkPicture } from "./withSmallPictures.ts"

export interface PdfExportHost extends FontSources {
  readonly rasterizer: RasterizerModule
  readonly drawEmoji: DrawEmoji
  readonly shrinkPicture: ShrinkPicture
}

/** Of the shipped fonts it has the most alphabets, Hebrew and Arabic among them. */
const PRESENTATION_PDF_TEXT_FONT = {
  path: "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf",
  name: "DejaVu Sans"
}

/** A PDF with a page for each slide: its picture, and over it its text, which can be selected but not seen. */
export async function exportPresentationPdf(
  bytes: Uint8Array,
  title: string | undefined,
  { rasterizer, drawEmoji, shrinkPicture, ...fontSources }: PdfExportHost
): Promise<Uint8Array> {
  const model = readPptx(bytes, checkDeckLimits(bytes))
  const [{ renderPresentationPdf }, fonts, textFaces] = await Promise.all([
    import("./renderPresentationPdf.ts"),
    loadDeckFaces(model, fontSources),
    fontSources.loadFonts([PRESENTATION_PDF_TEXT_FONT.path])
  ])
  const textFont = textFaces.find(({ name }) => name === PRESENTATION_PDF_TEXT_FONT.name)?.data
  if (!textFont) throw new Error("The PDF text font could not be loaded.")
  return await renderPresentationPdf({
    fonts,
    model,
    rasterizer,
    drawEmoji,
    shrinkPicture,
    textFont,
    title
  })
}
