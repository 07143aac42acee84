import {
  type LoadPresentationFonts,
  type PresentationFontFace,
  readPptx
} from "#engines/presentation/index.ts"
import { loadDeckFaces } from "../presentation-fonts/loadDeckFaces.ts"
import { checkDeckLimits } from "../presentation-limits/checkDeckLimits.ts"
import type { RasterizerModule } from "./startRasterizer.ts"

export interface PdfExportHost {
  readonly loadFonts: LoadPresentationFonts
  readonly rasterizer: RasterizerModule
  /** Draw what neither the deck's fonts nor the shipped ones have. */
  readonly systemFonts?: readonly PresentationFontFace[] | undefined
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
  { loadFonts, rasterizer, systemFonts = [] }: PdfExportHost
): Promise<Uint8Array> {
  const model = readPptx(bytes, checkDeckLimits(bytes))
  const [{ renderPresentationPdf }, deckFaces, textFaces] = await Promise.all([
    import("./renderPresentationPdf.ts"),
    loadDeckFaces(model, loadFonts),
    loadFonts([PRESENTATION_PDF_TEXT_FONT.path])
  ])
  const textFont = textFaces.find(({ name }) => name === PRESENTATION_PDF_TEXT_FONT.name)?.data
  if (!textFont) throw new Error("The PDF text font could not be loaded.")
  const fonts = [...deckFaces, ...systemFonts]
  return await renderPresentationPdf({ fonts, model, rasterizer, textFont, title })
}
