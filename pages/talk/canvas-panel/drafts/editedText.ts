import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import { isReactCanvasFolder, type CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import { getReactCanvasFolder, extractLanguage } from "../../../documents/canvas-records/index.ts"

type Edited = Pick<CanvasRecord, "type" | "content" | "folder">
type Change = Pick<CanvasRecord, "content" | "folder">

/** What people edit of a document, as one text. For a project that is all its files. */
export function readEditedText({ type, content, folder }: Edited): string {
  if (type === "react") return writeProject(getReactCanvasFolder({ content, folder }))
  const fence = findFence(type, content)
  return fence ? content.slice(fence.start, fence.end) : content
}

/** The document with another text in place of its own. */
export function applyEditedText({ type, content }: Edited, text: string): Change {
  if (type === "react") {
    const folder = readProject(text)
    return { content: folder.files[REACT_CANVAS_ENTRY_FILE_PATH]?.content ?? "", folder }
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
