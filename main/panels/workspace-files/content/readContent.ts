import { isUtf8 } from "node:buffer"
import { constants } from "node:fs"
import { access } from "node:fs/promises"
import { FilesError, type FileContent } from "#shared/desktop/modules/index.ts"
import { readFile, rejectionCode } from "./readFile.ts"

/** Editors and previews stay quick with this much. */
const LIMIT_BYTES = { text: 5 * 1024 * 1024, bytes: 32 * 1024 * 1024 }

/** A file as a pane shows it. */
export async function readContent(
  folder: string,
  path: string,
  as: keyof typeof LIMIT_BYTES
): Promise<FileContent> {
  const limitBytes = LIMIT_BYTES[as]
  const read = await readFile(folder, path, limitBytes)
  if (read.type === "rejected") {
    const { reason, size } = read
    if (reason === "not_found") return { _tag: "Missing" }
    if (reason === "too_large") return { _tag: "TooLarge", size, limitBytes }
    throw new FilesError({ code: rejectionCode(reason) })
  }
  const { bytes, digest } = read
  if (as === "bytes") {
    const mimeType = await sniffType(bytes)
    return { _tag: "Bytes", digest, base64: bytes.toString("base64"), mimeType }
  }
  if (!isUtf8(bytes) || bytes.includes(0)) return { _tag: "Unsupported" }
  const isReadOnly = !(await canWrite(read.path))
  // With its byte-order mark: without it, the file would lose the mark when it is saved.
  return { _tag: "Text", digest, text: bytes.toString(), isReadOnly }
}

/** Whether a pane has it already. */
export const isSameContent = (left: FileContent, right: FileContent): boolean =>
  summaryOf(left) === summaryOf(right)

function summaryOf(content: FileContent): string {
  const { _tag: tag } = content
  if ("isReadOnly" in content) return `${content.digest} ${content.isReadOnly}`
  if ("digest" in content) return content.digest
  return "size" in content ? `${content.size}` : tag
}

async function sniffType(bytes: Uint8Array): Promise<string> {
  const { fileTypeFromBuffer } = await import("file-type")
  const found = await fileTypeFromBuffer(bytes)
  return found?.mime ?? "application/octet-stream"
}

const canWrite = (path: string): Promise<boolean> =>
  access(path, constants.W_OK).then(
    () => true,
    () => false
  )
