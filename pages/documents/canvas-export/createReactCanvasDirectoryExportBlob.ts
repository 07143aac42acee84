/*
 * Packs the files of a React project into one zip, in memory and in a single synchronous step. A
 * project without a folder or metadata is refused before any packing; then each listed file is
 * turned into bytes and stored under its path.
 */
import { strToU8, zipSync } from "fflate"
import { isReactCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { base64ToBytes } from "../../base/desktop-api/index.ts"
import {
  getReactCanvasDirectoryFiles,
  getReactCanvasFolder,
  REACT_CANVAS_METADATA_FILE_PATH
} from "../canvas-records/index.ts"
import type { ExportItem } from "./exportTypes.ts"

type Project = Pick<CanvasRecord, "type" | "content" | "folder" | "identifier" | "title">

/** All files of a React project as an archive. */
export function createReactCanvasDirectoryExportBlob(
  canva: Project,
  { mimeType }: Pick<ExportItem, "mimeType">
): Blob {
  if (canva.type !== "react" || !isReactCanvasFolder(canva.folder)) {
    throw new Error("React Canvas directory export requires a folder.")
  }
  const listed = getReactCanvasDirectoryFiles(canva)
  if (!listed.some(({ path }) => path === REACT_CANVAS_METADATA_FILE_PATH)) {
    throw new Error("React Canvas directory metadata is missing.")
  }
  const { files } = getReactCanvasFolder(canva)
  // The metadata file may have no entry in `files`, hence `?.`, and then goes in as text. A base64
  // file is decoded first: `iVBORw==` becomes four bytes, not eight letters.
  return createZipBlob(
    listed.map(({ path, content }) => [
      path,
      files[path]?.encoding === "base64" ? base64ToBytes(content) : strToU8(content)
    ]),
    mimeType
  )
}

const createZipBlob = (
  files: readonly (readonly [path: string, content: Uint8Array])[],
  type: string
): Blob => new Blob([zipSync(Object.fromEntries(files))], { type })
