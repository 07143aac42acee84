/*
 * Reads a file for a pane and turns each outcome, failures included, into one tagged value; only
 * an invalid path throws. The caller chooses between text, which may be cut at its limit, and
 * bytes, which must fit whole. A second function compares two such values by a short summary,
 * without going through their text or data.
 */
import { FilesError, type FileContent } from "#shared/desktop/modules/index.ts"
import { decodeText } from "#shared/helpers/text-encoding/decodeText.ts"
import { canWrite } from "../../file-contents/index.ts"
import { findNoFile } from "./findNoFile.ts"
import { readFile } from "./readFile.ts"

/** Editors and previews stay quick with this much. */
const LIMIT_BYTES = { text: 5 * 1024 * 1024, bytes: 32 * 1024 * 1024 }

/** A file as a pane shows it: of a text that is too long, the beginning. */
export async function readContent(
  folder: string,
  path: string,
  as: keyof typeof LIMIT_BYTES
): Promise<FileContent> {
  const limitBytes = LIMIT_BYTES[as]
  // With "text", a file above 5 MB still gives its beginning; with "bytes", one above 32 MB gives
  // TooLarge.
  const read = await readFile(folder, path, { limitBytes, takesPart: as === "text" })
  if (read.type === "rejected") {
    const { reason, size } = read
    if (reason === "too_large") return { _tag: "TooLarge", size, limitBytes }
    if (reason === "invalid_path") throw new FilesError({ code: reason })
    if (reason === "outside_workspace") return { _tag: "NoFile", what: "outer_link" }
    // The remaining reasons don't say what is there, so the path is looked at again. If nothing
    // stands there, the file is missing.
    const what = await findNoFile(folder, path)
    return what ? { _tag: "NoFile", what } : { _tag: "Missing" }
  }
  const { bytes, digest, isWhole } = read
  if (as === "bytes") {
    const mimeType = await sniffType(bytes)
    return { _tag: "Bytes", digest, base64: bytes.toString("base64"), mimeType }
  }
  const decoded = decodeText(bytes, isWhole)
  if (!decoded) return { _tag: "Unsupported" }
  // Saving writes a whole file, and in UTF-8.
  const canBeSaved = isWhole && decoded.encoding === undefined && (await canWrite(read.path))
  return {
    _tag: "Text",
    digest,
    ...decoded,
    isReadOnly: !canBeSaved,
    ...(!isWhole && { shownBytes: limitBytes })
  }
}

/** Whether a pane has it already. */
export const isSameContent = (left: FileContent, right: FileContent): boolean =>
  summaryOf(left) === summaryOf(right)

/**
 * The order of the checks matters. A text has a digest too, so it must be caught first: with the
 * same digest, a change of isReadOnly from false to true must still count as a difference.
 */
function summaryOf(content: FileContent): string {
  const { _tag: tag } = content
  if ("isReadOnly" in content) return `${content.digest} ${content.isReadOnly}`
  if ("digest" in content) return content.digest
  if ("what" in content) return content.what
  // For a file that is too large only the size is compared, so a change that keeps the size goes
  // unnoticed.
  return "size" in content ? `${content.size}` : tag
}

async function sniffType(bytes: Uint8Array): Promise<string> {
  // Loaded only when bytes are asked for; reading text does without it.
  const { fileTypeFromBuffer } = await import("file-type")
  const found = await fileTypeFromBuffer(bytes)
  // Bytes of no recognised type get the general type for binary data.
  return found?.mime ?? "application/octet-stream"
}
