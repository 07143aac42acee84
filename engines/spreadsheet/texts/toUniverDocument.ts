import type { IDocumentData, ITextRun, ITextStyle } from "@univerjs/core"
import { BASELINES, NO } from "../base/univerValues.ts"
import type { SpreadsheetThemePalette } from "../colours/SpreadsheetColor.ts"
import { toUniverTextStyle } from "../styles/toUniverStyle.ts"
import type { CellText } from "./CellText.ts"

/** Whether the grid shows it right only as a document: in a plain value it joins the lines. */
export const needsDocument = (text: CellText): boolean =>
  typeof text !== "string" || text.includes("\n")

/** Each cell needs one of its own, since the grid changes it in place. */
export function toUniverDocument(
  text: CellText,
  cellStyle: ITextStyle,
  palette: SpreadsheetThemePalette
): IDocumentData {
  const runs = typeof text === "string" ? [{ text }] : text.runs
  const content = runs
    .map((run) => run.text)
    .join("")
    .replaceAll("\n", "\r")
  const textRuns: ITextRun[] = []
  let end = 0
  for (const { text, font } of runs) {
    const start = end
    end += text.length
    const style = font && { ...withoutFlags(cellStyle), ...toUniverTextStyle(font, palette) }
    if (style) textRuns.push({ st: start, ed: end, ts: style })
  }
  return {
    id: "d",
    documentStyle: { textStyle: cellStyle },
    body: {
      dataStream: `${content}\r\n`,
      textRuns,
      paragraphs: findParagraphs(content),
      sectionBreaks: [{ sectionId: "s", startIndex: content.length + 1 }]
    }
  }
}

function findParagraphs(content: string): { startIndex: number; paragraphId: string }[] {
  const paragraphs = []
  for (let at = content.indexOf("\r"); at !== -1; at = content.indexOf("\r", at + 1)) {
    paragraphs.push({ startIndex: at, paragraphId: `p${paragraphs.length}` })
  }
  paragraphs.push({ startIndex: content.length, paragraphId: `p${paragraphs.length}` })
  return paragraphs
}

/** A run with a font of its own isn't bold because its cell is. */
function withoutFlags({ bl, it, st, ul, va }: ITextStyle): ITextStyle {
  return {
    ...(bl && { bl: NO }),
    ...(it && { it: NO }),
    ...(st && { st: { s: NO } }),
    ...(ul && { ul: { s: NO } }),
    ...(va && { va: BASELINES.normal })
  }
}
