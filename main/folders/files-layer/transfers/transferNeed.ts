import { extname } from "node:path"
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { ImageFile } from "#shared/records/chat-files/index.ts"
import { COPY_LIMITS, isCopiedFilePath } from "./copiedFiles.ts"

/** What the service tells in a call's `_meta` about files on their way, and is told in a result's. */
export const TRANSFER_META_KEYS = {
  /** Where a file's bytes go: an address and headers. */
  upload: "oska/upload",
  /** Files to copy in: an address for each path. */
  downloads: "oska/downloads",
  /** Folders to copy in. */
  directories: "oska/directories",
  /** Files that a command has moved instead of copied. */
  removedSources: "oska/removedSources"
} as const

/** Gives the service a picture of the user's folders to look at. */
const UPLOAD_FOLDER_FILE_TOOL_NAME = "file_system.upload_file"

/** Files without text of their own, in which the service can read all the same. */
const OCR_FILE_EXTENSIONS: ReadonlySet<string> = new Set([
  ".pdf",
  ".png",
  ".jpg",
  ".jpeg",
  ".gif",
  ".webp",
  ".bmp",
  ".tif",
  ".tiff"
])
const MAX_OCR_TRANSFER_BYTES = 50_000_000
const MAX_IMAGE_TRANSFER_BYTES = 20_000_000

export interface CalledTool {
  readonly name: string
  readonly arguments: unknown
}

type TransferNeed =
  | { readonly type: "upload"; readonly maxBytes: number }
  | { readonly type: "downloads"; readonly files: readonly string[] }

/** The bytes that a call needs moved between this machine and the service. Null for most. */
function getTransferNeed({
  name,
  arguments: values,
  copiedFiles
}: CalledTool & { readonly copiedFiles?: readonly string[] }): TransferNeed | null {
  if (name === FILES_LAYER_TOOL_NAMES.bash) {
    return copiedFiles ? { type: "downloads", files: copiedFiles } : null
  }
  const path = isRecord(values) ? values["file_path"] : undefined
  if (typeof path !== "string") return null
  if (name === FILES_LAYER_TOOL_NAMES.readFile) {
    return OCR_FILE_EXTENSIONS.has(extname(path).toLowerCase())
      ? { type: "upload", maxBytes: MAX_OCR_TRANSFER_BYTES }
      : null
  }
  const isPicture = ImageFile.supportedMimeType({ type: "", name: path }) !== undefined
  return name === UPLOAD_FOLDER_FILE_TOOL_NAME && isPicture
    ? { type: "upload", maxBytes: MAX_IMAGE_TRANSFER_BYTES }
    : null
}

export interface UploadTarget {
  readonly url: string
  readonly headers: Readonly<Record<string, string>>
  readonly maxBytes: number
}

/** Where the service wants a call's file. Null when the call needs none sent, or names no place. */
export function readUploadTarget({
  meta,
  ...tool
}: CalledTool & { readonly meta: unknown }): UploadTarget | null {
  const need = getTransferNeed(tool)
  const upload = isRecord(meta) ? meta[TRANSFER_META_KEYS.upload] : undefined
  if (need?.type !== "upload" || !isRecord(upload)) return null
  const { url, headers = {} } = upload
  return typeof url === "string" && isTextMap(headers)
    ? { url, headers, maxBytes: need.maxBytes }
    : null
}

export type DownloadTargets =
  | { readonly status: "none" }
  | { readonly status: "refused" }
  | {
      readonly status: "ok"
      readonly files: readonly { readonly path: string; readonly url: string }[]
      readonly directories: readonly string[]
    }

/** The files and folders that the service gives a shell call along. One odd path refuses them all. */
export function readDownloadTargets({
  meta,
  ...tool
}: CalledTool & { readonly meta: unknown }): DownloadTargets {
  if (!isRecord(meta) || !(TRANSFER_META_KEYS.downloads in meta)) return { status: "none" }
  const downloads = meta[TRANSFER_META_KEYS.downloads]
  const directories = meta[TRANSFER_META_KEYS.directories] ?? []
  if (!isTextMap(downloads) || !isTextList(directories)) return { status: "refused" }
  const files = Object.entries(downloads).map(([path, url]) => ({ path, url }))
  const paths = files.map(({ path }) => path)
  if (getTransferNeed({ ...tool, copiedFiles: paths })?.type !== "downloads") {
    return { status: "none" }
  }
  const isAllowed =
    files.length <= COPY_LIMITS.maxFiles &&
    directories.length <= COPY_LIMITS.maxDirectories &&
    [...paths, ...directories].every(isCopiedFilePath)
  return isAllowed ? { status: "ok", files, directories } : { status: "refused" }
}

function isTextMap(value: unknown): value is Readonly<Record<string, string>> {
  return isRecord(value) && Object.values(value).every((text) => typeof text === "string")
}

function isTextList(value: unknown): value is readonly string[] {
  return Array.isArray(value) && value.every((text) => typeof text === "string")
}
