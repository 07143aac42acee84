import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import {
  isReactCanvasFolder,
  normalizeCanvasFolder,
  type CanvasFile,
  type CanvasFolder
} from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

/** What a project is read from. Small ones, and old ones, have their one file as content alone. */
export type ReactCanvas = Pick<CanvasRecord, "content" | "folder">

/** The project's files, each at a path that stays within the project. */
export function getReactCanvasFolder({ content, folder }: ReactCanvas): CanvasFolder {
  const known = isReactCanvasFolder(folder) ? normalizeCanvasFolder(folder) : undefined
  return known
    ? normalizeReactCanvasFolder(known)
    : toReactCanvasFolder([[REACT_CANVAS_ENTRY_FILE_PATH, { content }]])
}

/** Cleans what comes from outside. */
export function normalizeReactCanvasFolder({ files }: Pick<CanvasFolder, "files">): CanvasFolder {
  const clean = new Map<string, CanvasFile>()
  for (const [path, file] of Object.entries(files)) {
    const cleanPath = normalizeReactCanvasPath(path)
    if (cleanPath !== undefined) clean.set(cleanPath, file)
  }
  if (!clean.has(REACT_CANVAS_ENTRY_FILE_PATH)) {
    clean.set(REACT_CANVAS_ENTRY_FILE_PATH, { content: "" })
  }
  return toReactCanvasFolder(clean)
}

export const toReactCanvasFolder = (
  files: Iterable<readonly [path: string, file: CanvasFile]>
): CanvasFolder => ({
  kind: "react",
  entryPoint: REACT_CANVAS_ENTRY_FILE_PATH,
  files: Object.fromEntries(files)
})

/** Undefined for a path that leads out of the project, or could be written in another way. */
export function normalizeReactCanvasPath(path: string): string | undefined {
  const clean = path
    .trim()
    .replaceAll("\\", "/")
    .replace(/^\.\/+/, "")
  if (clean.includes("\0") || /^[a-z]+:/i.test(clean)) return undefined
  const isPlain = clean.split("/").every((segment) => !["", ".", ".."].includes(segment))
  return isPlain ? clean : undefined
}

/** A file at any other path would be gone the next time the project is read. */
export const isReactCanvasPath = (path: string): boolean => normalizeReactCanvasPath(path) === path
