import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasFile, CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  createDirectoryEditorPathContext,
  followMove,
  isInside,
  validateDirectoryRenamePath,
  validateFilePendingPath,
  type EditorEntry,
  type EditorFile,
  type EditorFileCapabilities,
  type EditorRename
} from "../../../base/directory-editor/index.ts"
import {
  getReactCanvasFolder,
  isReactCanvasPath,
  toReactCanvasFolder,
  type ReactCanvas
} from "./reactCanvasFolder.ts"

/** Tells programs what the project is. It is written anew each time, and never stored. */
export const REACT_CANVAS_METADATA_FILE_PATH = "canvas-metadata.md"

const fixed = { canDelete: false, canEdit: false, canMove: false, canRename: false } as const
const entry = { canDelete: false, canMove: false, canRename: false } as const

/** What the editor of directories and the archive show of a project. */
export function getReactCanvasDirectoryFiles({
  identifier,
  title,
  ...canvas
}: ReactCanvas & Pick<CanvasRecord, "identifier" | "title">): EditorFile[] {
  const files = Object.entries(getReactCanvasFolder(canvas).files)
  const metadata = [
    "---",
    // A text in JSON is one in YAML, too.
    `name: ${JSON.stringify(identifier)}`,
    ...(title ? [`title: ${JSON.stringify(title)}`] : []),
    'type: "react"',
    "---",
    ""
  ].join("\n")
  return [
    { path: REACT_CANVAS_METADATA_FILE_PATH, content: metadata, capabilities: fixed },
    ...files
      .filter(([path]) => path !== REACT_CANVAS_METADATA_FILE_PATH)
      .map(([path, file]) => ({
        path,
        content: file.content,
        capabilities: chooseCapabilities(path, file)
      }))
  ]
}

function chooseCapabilities(
  path: string,
  { encoding }: CanvasFile
): EditorFileCapabilities | undefined {
  if (path === REACT_CANVAS_ENTRY_FILE_PATH) return entry
  // Nobody can type a picture.
  return encoding && { canEdit: false }
}

export function updateReactCanvasDirectoryFile({
  path,
  fileContent,
  ...canvas
}: ReactCanvas & { readonly path: string; readonly fileContent: string }): CanvasFolder {
  const folder = getReactCanvasFolder(canvas)
  if (path === REACT_CANVAS_METADATA_FILE_PATH || !isReactCanvasPath(path)) return folder
  const { files } = folder
  // They described the text that was there.
  const { encoding: _, sizeBytes: __, ...before } = getOwn(files, path) ?? {}
  return toReactCanvasFolder(
    Object.entries({ ...files, [path]: { ...before, content: fileContent } })
  )
}

/** Adds an empty file. A path that is taken changes nothing. */
export function createReactCanvasDirectoryFile({
  path,
  ...canvas
}: ReactCanvas & { readonly path: string }): CanvasFolder {
  const folder = getReactCanvasFolder(canvas)
  return isReactCanvasPath(path) && validateFilePendingPath(path, contextOf(folder)).isValid
    ? toReactCanvasFolder([...Object.entries(folder.files), [path, { content: "" }]])
    : folder
}

/** Gives a file, or a directory with all that lies in it, another path. Nothing is written over. */
export function renameReactCanvasDirectoryPath({
  operation,
  ...canvas
}: ReactCanvas & { readonly operation: EditorRename }): CanvasFolder {
  const folder = getReactCanvasFolder(canvas)
  const { entryType, oldPath, newPath } = operation
  if (isFixed(oldPath) || !isReactCanvasPath(newPath)) return folder
  const pathContext = contextOf(folder)
  const files = Object.keys(folder.files).map((path) => ({ path }))
  const check =
    entryType === "file"
      ? validateFilePendingPath(newPath, pathContext, oldPath)
      : validateDirectoryRenamePath({ files, oldPath, newPath, pathContext })
  if (!check.isValid) return folder
  return mapFiles(folder, (path) =>
    entryType === "directory"
      ? followMove(path, oldPath, newPath)
      : path === oldPath
        ? newPath
        : path
  )
}

export function deleteReactCanvasDirectoryPath({
  operation,
  ...canvas
}: ReactCanvas & { readonly operation: EditorEntry }): CanvasFolder {
  const folder = getReactCanvasFolder(canvas)
  const { entryType, path: deleted } = operation
  if (isFixed(deleted)) return folder
  return mapFiles(folder, (path) =>
    path === deleted || (entryType === "directory" && isInside(path, deleted)) ? null : path
  )
}

/** The project would not start without its entry. */
const isFixed = (path: string): boolean =>
  path === REACT_CANVAS_METADATA_FILE_PATH || path === REACT_CANVAS_ENTRY_FILE_PATH

const contextOf = ({ files }: CanvasFolder) =>
  createDirectoryEditorPathContext(
    [REACT_CANVAS_METADATA_FILE_PATH, ...Object.keys(files)].map((path) => ({ path }))
  )

/** Each file at its new path, or gone. Their order stays. */
const mapFiles = ({ files }: CanvasFolder, toPath: (path: string) => string | null): CanvasFolder =>
  toReactCanvasFolder(
    Object.entries(files).flatMap(([path, file]) => {
      const newPath = toPath(path)
      return newPath === null ? [] : [[newPath, file] as const]
    })
  )
