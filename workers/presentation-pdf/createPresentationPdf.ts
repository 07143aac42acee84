/*
 * Writes the finished PDF from slides that are already drawn and packed. Each slide becomes a
 * page, whose one content stream draws the picture first and the text after it. One font, made
 * from the text lines of all slides, is embedded once and shared by the pages.
 */
import { PDFDocument, type PDFRef, PDFRawStream } from "@cantoo/pdf-lib"
import type { TextLine } from "#engines/presentation/index.ts"
import type { PackedPicture } from "./packPixels.ts"
import { TextLayerFont } from "./TextLayerFont.ts"
import { POINTS_PER_PIXEL, textLayerOperators } from "./textLayerOperators.ts"

export interface PdfSlide {
  /** In pixels of the slide. */
  readonly width: number
  readonly height: number
  readonly picture: PackedPicture
  readonly textLines: readonly TextLine[]
}

/**
 * In points. Some viewers stretch a picture by a pixel when it ends just where a pixel does, and blur all of it:
 * this hair's breadth keeps it sharp.
 */
const INSET = 0.001

export async function createPresentationPdf(
  slides: readonly PdfSlide[],
  textFont: ArrayBuffer | Uint8Array,
  title?: string
): Promise<Uint8Array> {
  const document = await PDFDocument.create()
  if (title) document.setTitle(title)
  const font = await TextLayerFont.create(
    textFont,
    slides.flatMap(({ textLines }) => textLines)
  )
  // Without a font the pages still get their pictures, but no text.
  const fontRef = font?.embed(document)
  for (const slide of slides) {
    const width = slide.width * POINTS_PER_PIXEL
    const height = slide.height * POINTS_PER_PIXEL
    const { node } = document.addPage([width, height])
    const picture = node.newXObject("Slide", embedPicture(document, slide.picture))
    // An image in a PDF fills a unit square, so this matrix gives its size and place: a slide of
    // 960 by 720 pixels gets 719.998 0 0 539.998 0.001 0.001.
    const place = [width - 2 * INSET, 0, 0, height - 2 * INSET, INSET, INSET].join(" ")
    // Q takes the matrix back; otherwise the text would be scaled like the picture.
    const drawPicture = `q ${place} cm ${picture.toString()} Do Q`
    const drawText =
      font && fontRef && slide.textLines.length > 0
        ? textLayerOperators(slide, font, node.newFontDictionary("Text", fontRef).toString())
        : []
    const { context } = document
    node.addContentStream(
      context.register(context.flateStream([drawPicture, ...drawText].join("\n")))
    )
  }
  return await document.save()
}

function embedPicture({ context }: PDFDocument, { width, height, data }: PackedPicture): PDFRef {
  const dictionary = context.obj({
    Type: "XObject",
    Subtype: "Image",
    Width: width,
    Height: height,
    ColorSpace: "DeviceRGB",
    BitsPerComponent: 8,
    Filter: "FlateDecode",
    DecodeParms: { Predictor: 15, Colors: 3, BitsPerComponent: 8, Columns: width },
    Length: data.length
  })
  // The data is deflated already, so it goes in raw.
  return context.register(PDFRawStream.of(dictionary, data))
}
