/*
 * Takes a stored workbook from base64 to everything the grid needs, or to a refusal with a reason.
 * Decoding, reading, fonts and locale go through one try block, so a failure in one of them
 * becomes a result with the status "refused" instead of a rejected promise. Callers tell the two
 * apart by the status.
 */
import {
  EMPTY_PREVIEW_METRICS,
  isXlsxRefusal,
  type SpreadsheetPreviewMetrics,
  SpreadsheetPreviewTooLargeError,
  type SpreadsheetPreviewTooLargeReason
} from "#engines/spreadsheet/index.ts"
import {
  decodeWorkbookBase64,
  getDecodedWorkbookBase64ByteLength
} from "../../../documents/canvas-records/index.ts"
import { loadSpreadsheetFonts } from "../fonts/loadSpreadsheetFonts.ts"
import { loadUniverLocale, type UniverWords } from "../grid/univerLocales.ts"
import { getNumberLocale } from "../numbers/numberLocale.ts"
import { type ReadSpreadsheet, readSpreadsheet } from "./readSpreadsheet.ts"
import { contentOf, type SpreadsheetFile } from "./SpreadsheetFile.ts"

/** Why a workbook isn't shown. */
export type SpreadsheetRefusal = SpreadsheetPreviewTooLargeReason | "damaged" | "failed"

export interface LoadedSpreadsheet extends ReadSpreadsheet {
  readonly status: "loaded"
  readonly words: UniverWords
  readonly numberLocale: string
}

export type SpreadsheetLoad =
  | LoadedSpreadsheet
  | {
      readonly status: "refused"
      readonly reason: SpreadsheetRefusal
      readonly metrics: SpreadsheetPreviewMetrics
    }

/** Reads a workbook, and all that the grid wants with it. */
export async function loadSpreadsheet(
  file: SpreadsheetFile,
  locale: string
): Promise<SpreadsheetLoad> {
  const contentBase64 = contentOf(file)
  try {
    // Started here but awaited only at the end, so that the words load while the workbook is read.
    const words = loadUniverLocale(locale)
    const read = await readSpreadsheet(decodeWorkbookBase64(contentBase64), file.name)
    // Which fonts to load depends on the cells and text boxes just read, so this can't start
    // earlier.
    await loadSpreadsheetFonts(read.workbook.data, read.textBoxes)
    const numberLocale = getNumberLocale(locale, navigator.languages)
    return { status: "loaded", ...read, words: await words, numberLocale }
  } catch (error) {
    return {
      status: "refused",
      reason: toRefusal(error),
      metrics: getFailedPreviewLoadMetrics(contentBase64)
    }
  }
}

function toRefusal(error: unknown): SpreadsheetRefusal {
  // A size refusal carries its own reason. Of the rest, only what the engine recognises as a
  // refusal counts as damaged, and anything else is "failed".
  if (error instanceof SpreadsheetPreviewTooLargeError) return error.reason
  return isXlsxRefusal(error) ? "damaged" : "failed"
}

/** Of a workbook that couldn't be read, only its size is known. */
const getFailedPreviewLoadMetrics = (contentBase64: string): SpreadsheetPreviewMetrics => ({
  ...EMPTY_PREVIEW_METRICS,
  decodedBytes: getDecodedWorkbookBase64ByteLength(contentBase64)
})
