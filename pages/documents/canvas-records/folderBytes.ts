/*
 * Reads and replaces the bytes of decks and workbooks, which canvas folders hold as base64 text.
 * Workbook text is normalized on its way in and out, while a deck's content is returned as it is
 * stored. The two replacing functions build new folders, leave the given one alone, and set
 * content, encoding and size together so that they agree.
 */
import {
  PRESENTATION_CANVAS_ENTRY_POINT,
  PRESENTATION_PPTX_MEDIA_TYPE,
  SPREADSHEET_WORKBOOK_MEDIA_TYPE
} from "#shared/records/canvas/canvasFileNames.ts"
import {
  isPresentationCanvasFolder,
  isSpreadsheetCanvasFolder,
  type CanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import { base64ToBytes, bytesToBase64 } from "../../base/desktop-api/index.ts"

const PLAIN_FILE_MODE = 0o644

export const encodeWorkbookBase64 = bytesToBase64

export const decodeWorkbookBase64 = (text: string): Uint8Array<ArrayBuffer> =>
  base64ToBytes(normalizeWorkbookBase64(text))

export const decodeWorkbookBase64BlobBytes = decodeWorkbookBase64

/** The same bytes always give the same text: no white space, the common alphabet, whole padding. */
export function normalizeWorkbookBase64(text: string): string {
  // Old padding has to go before the length is measured, or it would count as digits.
  const digits = text
    .replace(/\s+/g, "")
    .replaceAll("-", "+")
    .replaceAll("_", "/")
    .replace(/=+$/, "")
  // Six digits such as "UEsDBA" are filled up to ceil(6 / 4) * 4 = 8 characters.
  return digits.padEnd(Math.ceil(digits.length / 4) * 4, "=")
}

/** Counted, not decoded: decks have megabytes. */
export function getBase64DecodedByteLength(text: string): number {
  const padding = text.endsWith("==") ? 2 : text.endsWith("=") ? 1 : 0
  // Four characters carry three bytes: "UEsDBA==" gives 8 * 3 / 4 - 2 = 4. White space would be
  // counted too, so the text must have none.
  return Math.floor((text.length * 3) / 4) - padding
}

export const getDecodedWorkbookBase64ByteLength = (text: string): number =>
  getBase64DecodedByteLength(normalizeWorkbookBase64(text))

export const getPresentationPptxBase64 = (folder: unknown): string | undefined =>
  isPresentationCanvasFolder(folder)
    ? folder.files[PRESENTATION_CANVAS_ENTRY_POINT]?.content
    : undefined

export function getSpreadsheetWorkbookBase64(folder: unknown): string | undefined {
  if (!isSpreadsheetCanvasFolder(folder)) return undefined
  // A workbook's name varies, so the folder's entry point leads to it; decks use one fixed path.
  const workbook = folder.files[folder.entryPoint]
  return workbook && normalizeWorkbookBase64(workbook.content)
}

export const replacePresentationCanvasPptx = (
  folder: CanvasFolder,
  pptxBytes: Uint8Array
): CanvasFolder => ({
  ...folder,
  files: {
    ...folder.files,
    [PRESENTATION_CANVAS_ENTRY_POINT]: {
      ...folder.files[PRESENTATION_CANVAS_ENTRY_POINT],
      content: bytesToBase64(pptxBytes),
      encoding: "base64",
      mediaType: PRESENTATION_PPTX_MEDIA_TYPE,
      sizeBytes: pptxBytes.length
    }
  }
})

export function updateSpreadsheetWorkbookBase64({
  folder,
  workbookBase64
}: {
  readonly folder: CanvasFolder
  readonly workbookBase64: string
}): CanvasFolder {
  const content = normalizeWorkbookBase64(workbookBase64)
  // This may be undefined, in which case the media type and the mode below fall back to defaults.
  const workbook = folder.files[folder.entryPoint]
  return {
    ...folder,
    files: {
      ...folder.files,
      [folder.entryPoint]: {
        ...workbook,
        content,
        encoding: "base64",
        mediaType: workbook?.mediaType ?? SPREADSHEET_WORKBOOK_MEDIA_TYPE,
        mode: workbook?.mode ?? PLAIN_FILE_MODE,
        sizeBytes: getBase64DecodedByteLength(content)
      }
    }
  }
}
