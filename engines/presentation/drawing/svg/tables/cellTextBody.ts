import type {
  RendererParagraph,
  RendererRunProperties,
  RendererTextBody
} from "../../model/RendererText.ts"

/** In points: as high as PowerPoint makes the rows of a new table. */
export const EMPTY_CELL_LINE_PT = 18

const BLANK_MARK: RendererRunProperties = {
  bold: false,
  italic: false,
  underline: false,
  strikethrough: false,
  baseline: 0
}

/** The text of a cell, with a size for the empty paragraphs that have none that counts. */
export function cellTextBody(textBody: RendererTextBody): RendererTextBody {
  const { paragraphs } = textBody
  const isBlankCell = paragraphs.every(isEmpty) && paragraphs.some(({ runs }) => runs.length > 0)
  const needsSize = (paragraph: RendererParagraph) =>
    isEmpty(paragraph) && (isBlankCell || paragraph.endParaRunProperties?.fontSize === undefined)
  if (!paragraphs.some(needsSize)) return textBody
  return {
    ...textBody,
    paragraphs: paragraphs.map((paragraph) =>
      needsSize(paragraph) ? withUsualSize(paragraph) : paragraph
    )
  }
}

function withUsualSize(paragraph: RendererParagraph): RendererParagraph {
  const { endParaRunProperties: mark = BLANK_MARK } = paragraph
  return { ...paragraph, endParaRunProperties: { ...mark, fontSize: EMPTY_CELL_LINE_PT } }
}

function isEmpty({ runs }: RendererParagraph): boolean {
  return runs.every(({ text }) => text === "")
}
