/*
 * Cuts the document of a cell into runs of text with one look each. The document is first checked
 * for things that a cell can't hold, then its links are read and sorted, and at last text runs and
 * links are walked together from start to end. Malformed data throws a TypeError, and sound data
 * that can't be stored throws an XlsxRefusalError.
 */
import type { IDocumentBody } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { FinalTextRun } from "./FinalCellContent.ts"
import { isStorableText } from "./isStorableText.ts"
import type { WriteOptions } from "./toExcelFontName.ts"
import { type RunFont, toExcelRunFont } from "./toExcelRunFont.ts"

const invalid = (): TypeError => new TypeError("The final cell's rich-text document is invalid.")
const unstorable = (what: string): XlsxRefusalError =>
  new XlsxRefusalError(
    "unstorable_content",
    `The final cell's rich text has ${what}, which Excel cannot store.`
  )

/** Throws for what a cell can't hold. */
export function assertStorableRichTextDocument({
  customBlocks,
  customDecorations,
  tables,
  paragraphs
}: IDocumentBody): void {
  const features = [
    [customBlocks, "an embedded block"],
    [customDecorations, "a decoration"],
    [tables, "a table"]
  ] as const
  for (const [list, name] of features) {
    if (list === undefined || list === null) continue
    if (!Array.isArray(list)) throw invalid()
    if (list.length > 0) throw unstorable(name)
  }
  if (paragraphs === undefined || paragraphs === null) return
  if (!Array.isArray(paragraphs) || paragraphs.length > EXCEL_LIMITS.textCharacters) throw invalid()
  if (paragraphs.some(({ bullet }) => bullet)) throw unstorable("a list")
}

export interface LinkRange {
  readonly start: number
  /** Just past the link. */
  readonly end: number
  readonly font: RunFont
}

/** The grid's kind of range that is a link. */
const HYPERLINK: number = 0

/** The grid draws links so, whatever their text looks like. */
const LINK_FONT: RunFont = { underline: true, color: { r: 28, g: 100, b: 242 } }

/** Of a link, only its look belongs to the text; where it leads stands elsewhere in the file. */
export function readRichTextLinkRanges(
  ranges: IDocumentBody["customRanges"],
  textLength: number
): readonly LinkRange[] {
  if (ranges === undefined || ranges === null) return []
  if (!Array.isArray(ranges) || ranges.length > EXCEL_LIMITS.textCharacters) throw invalid()
  const links: LinkRange[] = []
  for (const range of ranges) {
    const { startIndex: start, endIndex } = range
    const rangeType: number = range.rangeType
    if (!Number.isInteger(start) || start < 0 || !Number.isInteger(endIndex)) throw invalid()
    // An end just before the start is an empty range and is passed over; anything further back is
    // invalid. With start 3, an endIndex of 2 is skipped and 1 throws.
    if (endIndex === start - 1) continue
    if (endIndex < start) throw invalid()
    if ((range as { readonly show?: unknown }).show === false) continue
    if (rangeType !== HYPERLINK) throw unstorable("a range that is no link")
    // The grid's end is inclusive, so 4 becomes 5. It is cut to the text because a link may reach
    // into the terminator, which has been taken off.
    const end = Math.min(endIndex + 1, textLength)
    if (start < end) links.push({ start, end, font: LINK_FONT })
  }
  links.sort((one, other) => one.start - other.start)
  // After sorting, comparing neighbours is enough. Links that merely touch, such as 0 to 5 and 5
  // to 8, are fine.
  if (links.some(({ start }, place) => place > 0 && start < links[place - 1]!.end)) {
    throw unstorable("overlapping links")
  }
  return links
}

const TERMINATOR = /\r\n$|\n$/

/** The text of a document, cut where its look changes. */
export function toRichTextRuns(
  body: IDocumentBody,
  options: WriteOptions
): readonly FinalTextRun[] {
  assertStorableRichTextDocument(body)
  const text = body.dataStream.replace(TERMINATOR, "")
  if (text.length > EXCEL_LIMITS.textCharacters) {
    throw new XlsxRefusalError(
      "text_length_exceeded",
      `The final cell's text has more than ${EXCEL_LIMITS.textCharacters} characters.`
    )
  }
  const links = readRichTextLinkRanges(body.customRanges, text.length)
  const runs: FinalTextRun[] = []
  const add = (start: number, end: number, font: RunFont): void => {
    const piece = text.slice(start, end).replaceAll("\r", "\n")
    if (piece === "") return
    // Checked piece by piece, so a run boundary in the middle of a surrogate pair is refused as
    // well.
    if (!isStorableText(piece)) throw unstorable("characters")
    const last = runs.at(-1)
    const isLikeLast = last && JSON.stringify(last.font ?? {}) === JSON.stringify(font)
    if (isLikeLast) runs[runs.length - 1] = { ...last, text: last.text + piece }
    else runs.push({ text: piece, ...(Object.keys(font).length > 0 && { font }) })
  }
  // Moves only forward, so addWithLinks has to be called with ascending stretches that don't
  // overlap.
  let nextLink = 0
  const addWithLinks = (start: number, end: number, font: RunFont): void => {
    let at = start
    while (at < end) {
      const link = links[nextLink]
      const isLink = link !== undefined && link.start <= at
      // Stops at whichever comes first, the end of the stretch or the next edge of a link. With a
      // link from 3 to 6, the stretch 0 to 10 is cut into 0 to 3, 3 to 6 and 6 to 10.
      const stop = Math.min(end, (isLink ? link.end : link?.start) ?? end)
      add(at, stop, isLink ? { ...font, ...link.font } : font)
      // A link that goes on past this stretch stays current, so the next text run continues it.
      if (isLink && stop === link.end) nextLink++
      at = stop
    }
  }
  let offset = 0
  for (const { st, ed, ts } of body.textRuns ?? []) {
    // Written as a negation so that missing or NaN positions fail too, not just runs that overlap
    // or run backwards.
    if (!(st >= offset && ed >= st)) throw invalid()
    addWithLinks(offset, st, {})
    addWithLinks(st, ed, toExcelRunFont(ts, options))
    offset = ed
  }
  // Text after the last run has no style of its own. If that run reached past the text, the start
  // lies beyond the end and nothing is added.
  addWithLinks(offset, text.length, {})
  return runs
}
