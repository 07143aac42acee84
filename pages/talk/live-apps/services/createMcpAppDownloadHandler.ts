/*
 * Resolves the items of an app's download request to names, types and bytes, and starts saving
 * only once the whole list has resolved. Embedded resources bring their content along, while links
 * are read through the given function. One refused item makes the request answer with isError
 * before a file is saved or reported.
 */
import type { EmbeddedResource, ReadResourceResult } from "@modelcontextprotocol/client"
import type {
  McpUiDownloadFileRequest,
  McpUiDownloadFileResult
} from "@modelcontextprotocol/ext-apps/app-bridge"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { decodeBase64 } from "./decodeBase64.ts"
import { isSafeFileName, readFileName } from "./fileNames.ts"

export const MAX_DOWNLOAD_FILES = 20
/**
 * Applies to a single file, not to the sum of a request.
 */
export const MAX_DOWNLOAD_FILE_BYTES = 50 * 1024 * 1024
const FALLBACK_MIME_TYPE = "application/octet-stream"

export interface SavedFile {
  readonly name: string
  readonly sizeBytes: number
}

interface ResolvedFile {
  readonly name: string
  readonly mimeType: string
  readonly bytes: Uint8Array<ArrayBuffer>
}

type DownloadItem = McpUiDownloadFileRequest["params"]["contents"][number]
type Content = EmbeddedResource["resource"]
type ReadLinkedResource = (uri: string) => Promise<ReadResourceResult>

/** Saves what an app wants to hand over: all of it, or nothing. */
export function createMcpAppDownloadHandler(
  readLinkedResource: ReadLinkedResource,
  onFilesSaved: (files: readonly SavedFile[]) => void
): (params: McpUiDownloadFileRequest["params"]) => Promise<McpUiDownloadFileResult> {
  return async ({ contents }) => {
    if (contents.length === 0 || contents.length > MAX_DOWNLOAD_FILES) return { isError: true }
    const files: ResolvedFile[] = []
    for (const item of contents) {
      // One after the other: together they could fill the memory.
      const file = await resolveItem(item, readLinkedResource)
      if (!file) return { isError: true }
      files.push(file)
    }
    for (const { name, mimeType, bytes } of files) {
      downloadBlobFile({ blob: new Blob([bytes], { type: mimeType }), filename: name })
    }
    onFilesSaved(files.map(({ name, bytes }) => ({ name, sizeBytes: bytes.length })))
    return {}
  }
}

async function resolveItem(
  item: DownloadItem,
  readLinkedResource: ReadLinkedResource
): Promise<ResolvedFile | null> {
  if (item.type === "resource") {
    return toFile(readFileName(item.resource.uri), item.resource, item.resource.mimeType)
  }
  const { uri, name, mimeType } = item
  if (!uri.startsWith("file:")) return null
  // The link's own name wins if it can be used; otherwise the last part of its address is tried.
  const fileName = isSafeFileName(name) ? name : readFileName(uri)
  if (fileName === null) return null
  const { contents } = await readLinkedResource(uri)
  // An answer can hold several contents, so the one with exactly the requested address is taken.
  // For the type, the link's word goes before the content's.
  const content = contents.find((known) => known.uri === uri)
  return content ? toFile(fileName, content, mimeType ?? content.mimeType) : null
}

function toFile(
  name: string | null,
  content: Content,
  mimeType = FALLBACK_MIME_TYPE
): ResolvedFile | null {
  const bytes = name === null ? null : readBytes(content)
  if (name === null || !bytes || bytes.length > MAX_DOWNLOAD_FILE_BYTES) return null
  return { name, mimeType, bytes }
}

function readBytes(content: Content): Uint8Array<ArrayBuffer> | null {
  if ("text" in content) return new TextEncoder().encode(content.text)
  // Base64 spends 4 characters on 3 bytes, so the limit of 52,428,800 bytes allows 69,905,068
  // characters, and longer text is refused before it is decoded. Because of the rounding up, that
  // many can still decode to 52,428,801 bytes, which is why toFile checks the length again.
  const longest = 4 * Math.ceil(MAX_DOWNLOAD_FILE_BYTES / 3)
  return content.blob.length > longest ? null : decodeBase64(content.blob)
}
