/*
 * Turns a document into a file of the chosen kind, here in the app. The document's type decides
 * first: decks, spreadsheets, projects, tables and diagrams each go to a maker of their own. What
 * remains is text or code, which the chosen kind sorts into PDF, Word, markdown or plain content.
 * A deck is read before it is converted, through the caller's reader if there is one, or else from
 * the record or the service.
 */
import { isPresentationCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { queryClient } from "../../service/query/index.ts"
import {
  applyPresentationCanvasFolder,
  decodeWorkbookBase64BlobBytes,
  extractLanguage,
  getCanvaContent,
  getCanvasFilesRef,
  getPresentationPptxBase64,
  presentationCanvasFileRead
} from "../canvas-records/index.ts"
import { createReactCanvasDirectoryExportBlob } from "./createReactCanvasDirectoryExportBlob.ts"
import { createSpreadsheetWorkbookBlob } from "./createSpreadsheetWorkbookBlob.ts"
import { createTableBlob } from "./createTableBlob.ts"
import { drawPlainDiagram } from "./diagrams/drawPlainDiagram.ts"
import { findMermaidCodeFences } from "./diagrams/findMermaidCodeFences.ts"
import { renderMermaidCodeBlocksForMarkdownExport } from "./diagrams/renderMermaidCodeBlocksForMarkdownExport.ts"
import { exportPresentationPdfInWorker } from "./exportPresentationPdfInWorker.ts"
import type { ExportItem } from "./exportTypes.ts"

export interface PrintedDocument {
  /** Absent where the text begins with one of its own. */
  readonly title?: string | undefined
  /** Markdown. */
  readonly body: string
}

/** Makes a PDF. Given by a room that can draw markdown. */
export type PrintText = (text: PrintedDocument, signal?: AbortSignal) => Promise<Blob>

export interface FileMaking {
  /** Gives the file of an open deck, with all that was changed in it. */
  readonly readDeck?: (() => Promise<Blob>) | undefined
  /**
   * Reaches the text printer and the PDF worker; the other makers run to their end.
   */
  readonly signal?: AbortSignal
}

/** The files that the app makes by itself. */
export async function createCanvaFile(
  canva: CanvasRecord,
  item: ExportItem,
  printText: PrintText,
  { readDeck = () => readStoredDeck(canva), signal }: FileMaking = {}
): Promise<Blob | undefined> {
  const { mimeType: type } = item
  const { content } = getCanvaContent(canva)
  switch (canva.type) {
    case "presentation":
      return await createDeckBlob(canva, item, await readDeck(), signal)
    case "spreadsheet":
      return createSpreadsheetWorkbookBlob({ folder: canva.folder, mimeType: type })
    case "react":
      return createReactCanvasDirectoryExportBlob(canva, item)
    case "table":
      return await createTableBlob({ title: canva.title, content }, item)
    case "mermaid": {
      // A diagram that can't be drawn gives no file: the result is undefined, and callers must be
      // ready for that.
      const diagram = await drawPlainDiagram(content)
      return diagram && new Blob([diagram.svg], { type })
    }
  }
  const text = unwrapMarkdown(canva.content)
  if (item.kind === "pdf") {
    // A text that starts with `# Year` brings its own title, and the document's would make a
    // second. `## Year` doesn't count as one.
    const hasTitle = /^\s*# /.test(text)
    const title = hasTitle ? undefined : (canva.title ?? undefined)
    return await printText({ title, body: text }, signal)
  }
  if (item.kind === "docx") {
    const { createDocxBlob } = await import("./word/createDocxBlob.ts")
    return await createDocxBlob(text, type)
  }
  if (item.kind !== "markdown") return new Blob([content], { type })
  const fences = findMermaidCodeFences(text)
  return new Blob([await renderMermaidCodeBlocksForMarkdownExport(text, fences)], { type })
}

/** Assistants like to put a fence around a whole text. */
function unwrapMarkdown(text: string): string {
  const { content, language = "" } = extractLanguage(text)
  // Only a fence labelled `markdown` or `md`, in capitals or not, comes off. A text in a `python`
  // fence keeps it.
  return /^(?:markdown|md)$/i.test(language) ? content : text
}

async function createDeckBlob(
  { title }: CanvasRecord,
  { kind, mimeType: type }: ExportItem,
  pptx: Blob,
  signal: AbortSignal | undefined
): Promise<Blob> {
  if (kind !== "pdf") return new Blob([pptx], { type })
  // The worker takes this buffer over and leaves it empty; `pptx` itself stays whole.
  const bytes = await pptx.arrayBuffer()
  return new Blob([await exportPresentationPdfInWorker(bytes, title ?? undefined, signal)], {
    type
  })
}

/** Large decks are in the service's file store. */
async function readStoredDeck(canva: CanvasRecord): Promise<Blob> {
  const { chatId, id: canvasId, version, files } = canva
  // A folder that already holds the deck needs no request. Otherwise the files of this version are
  // fetched and put into the record, because the deck is read from its folder below.
  const whole = isPresentationCanvasFolder(canva.folder)
    ? canva
    : applyPresentationCanvasFolder(
        canva,
        await queryClient.fetchQuery(
          presentationCanvasFileRead({
            chatId,
            canvasId,
            version,
            filesRef: getCanvasFilesRef(files)
          })
        )
      )
  const deck = getPresentationPptxBase64(whole.folder)
  if (deck === undefined) throw new Error("The presentation has no file")
  return new Blob([decodeWorkbookBase64BlobBytes(deck)])
}
