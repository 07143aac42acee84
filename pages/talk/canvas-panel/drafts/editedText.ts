import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import {
  isReactCanvasFolder,
  isSpreadsheetCanvasFolder,
  type CanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import {
  extractLanguage,
  getReactCanvasFolder,
  getSpreadsheetWorkbookBase64,
  updateSpreadsheetWorkbookBase64
} from "../../../documents/canvas-records/index.ts"

type Edited = Pick<CanvasRecord, "type" | "content" | "folder">
type Change = Pick<CanvasRecord, "content" | "folder">

/** What people edit of a document, as one text. For a project that is all its files, for a workbook its bytes. */
export function readEditedText({ type, content, folder }: Edited): string {
  if (type === "react") return writeProject(getReactCanvasFolder({ content, folder }))
  if (type === "spreadsheet") return getSpreadsheetWorkbookBase64(folder) ?? ""
  const fence = findFence(type, content)
  return fence ? content.slice(fence.start, fence.end) : content
}

/** The document with another text in place of its own. */
export function applyEditedText({ type, content, folder }: Edited, text: string): Change {
  if (type === "spreadsheet" && isSpreadsheetCanvasFolder(folder)) {
    return {
      content,
      folder: updateSpreadsheetWorkbookBase64({ folder, workbookBase64: text })
    }
  }
  if (type === "react") {
    const project = readProject(text)
    return {
      content: project.files[REACT_CANVAS_ENTRY_FILE_PATH]?.content ?? "",
      folder: project
    }
  }
  const fence = findFence(type, content)
  if (!fence) return { content: text }
  const fenced = content.slice(0, fence.start) + text + content.slice(fence.end)
  // The text itself may have got lines that look like the fence's end.
  const isWhole =
    findFence(type, fenced) !== null && extractLanguage(fenced).content === text.trim()
  return { content: isWhole ? fenced : text }
}

export const writeProject = (folder: CanvasFolder): string => JSON.stringify(folder)

/** Of a text that `writeProject` has written. */
export function readProject(text: string): CanvasFolder {
  const folder: unknown = JSON.parse(text)
  if (!isReactCanvasFolder(folder)) throw new Error("This text holds no project")
  return folder
}

/** Where the text stands within the fence that assistants like to put around it. */
function findFence(type: string, content: string): { start: number; end: number } | null {
  const { content: inside, language = "" } = extractLanguage(content)
  const isFenced = inside.length < content.trim().length
  const isText = getNormalizedCanvaCategory(type) === "text"
  // A text may be nothing but a piece of code.
  if (!isFenced || (isText && !/^(?:markdown|md)$/i.test(language))) return null
  return {
    start: content.indexOf("\n", content.search(/\S/)) + 1,
    end: content.trimEnd().lastIndexOf("\n")
  }
}
