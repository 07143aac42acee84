/*
 * Sorts a shared canvas into one of four states by its type, its content and, for a presentation,
 * the query for its deck. The order of the checks matters: content that is there wins, then an
 * unreadable folder, then the size. Types other than presentation and spreadsheet are ready as
 * they are.
 */
import { SPREADSHEET_PREVIEW_LIMITS } from "#engines/spreadsheet/index.ts"
import {
  isPresentationCanvasFolder,
  isSpreadsheetCanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import type { SharedCanvas } from "#shared/service/canva.ts"
import { isPresentationCanvasDownloadOnly } from "../../documents/canvas-records/index.ts"

export type SharedCanvasFileState = "ready" | "error" | "too_large" | "loading"

export interface SharedDeckQuery {
  readonly isError: boolean
}

export interface SharedCanvasFile {
  readonly canvas: Pick<SharedCanvas, "type" | "folder" | "files" | "folderUnreadable">
  /** The question for the deck, if it was asked. */
  readonly deckQuery?: SharedDeckQuery | undefined
}

/** Whether what a shared document shows is there. */
export function getSharedCanvasFileState({
  canvas,
  deckQuery
}: SharedCanvasFile): SharedCanvasFileState {
  const { type, folder, files, folderUnreadable } = canvas
  if (type === "presentation") {
    if (isPresentationCanvasFolder(folder)) return "ready"
    if (folderUnreadable) return "error"
    if (isPresentationCanvasDownloadOnly(canvas, PRESENTATION_DECK_LIMITS)) return "too_large"
    // Without a query nothing would bring the deck, so waiting would not end. { isError: false }
    // gives "loading".
    return !deckQuery || deckQuery.isError ? "error" : "loading"
  }
  if (type === "spreadsheet") {
    if (isSpreadsheetCanvasFolder(folder)) return "ready"
    if (folderUnreadable) return "error"
    // A missing files record counts as size 0, and a size of exactly the limit still passes.
    if ((files?.size ?? 0) > SPREADSHEET_PREVIEW_LIMITS.fileBytes) return "too_large"
    return files?.type === "zidova" ? "error" : "ready"
  }
  return "ready"
}
