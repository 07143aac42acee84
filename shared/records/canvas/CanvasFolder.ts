import { z } from "zod"
import { PRESENTATION_CANVAS_ENTRY_POINT, REACT_CANVAS_ENTRY_FILE_PATH } from "./canvasFileNames.ts"

const canvasFileSchema = z.looseObject({
  /** Text, or bytes in base64. */
  content: z.string(),
  encoding: z.literal("base64").optional(),
  mediaType: z.string().optional(),
  /** Unix permission bits; 0o644 where none are named. */
  mode: z.int().optional(),
  /** Of the decoded content. */
  sizeBytes: z.int().optional()
})

const canvasFolderSchema = z.looseObject({
  kind: z.string().optional(),
  /** The path of the main file. */
  entryPoint: z.string(),
  files: z.record(z.string(), canvasFileSchema)
})

export type CanvasFile = z.infer<typeof canvasFileSchema>

/** The files of a document, by their relative paths. */
export type CanvasFolder = z.infer<typeof canvasFolderSchema>

/** Undefined for what is no folder. */
export const normalizeCanvasFolder = (folder: unknown): CanvasFolder | undefined =>
  canvasFolderSchema.safeParse(folder).data

/** Projects from before folders had a kind count too. */
export function isReactCanvasFolder(folder: unknown): folder is CanvasFolder {
  if (!isFolderLike(folder)) return false
  const { kind, entryPoint } = folder
  return entryPoint === REACT_CANVAS_ENTRY_FILE_PATH && (kind === "react" || kind === undefined)
}

export const isPresentationCanvasFolder = (folder: unknown): folder is CanvasFolder =>
  isFolderLike(folder) &&
  folder.kind === "presentation" &&
  hasBytesAt(folder, PRESENTATION_CANVAS_ENTRY_POINT)

export const isSpreadsheetCanvasFolder = (folder: unknown): folder is CanvasFolder =>
  isFolderLike(folder) &&
  folder.kind === "spreadsheet" &&
  typeof folder.entryPoint === "string" &&
  hasBytesAt(folder, folder.entryPoint)

interface FolderLike {
  readonly kind?: unknown
  readonly entryPoint?: unknown
  readonly files: Readonly<Record<string, unknown>>
}

const isFolderLike = (value: unknown): value is FolderLike =>
  typeof value === "object" &&
  value !== null &&
  "files" in value &&
  typeof value.files === "object" &&
  value.files !== null

function hasBytesAt({ files }: FolderLike, path: string): boolean {
  if (!Object.hasOwn(files, path)) return false
  const { success, data } = canvasFileSchema.safeParse(files[path])
  return success && data.encoding === "base64" && data.content !== ""
}
