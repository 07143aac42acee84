/*
 * Turns a file's name and bytes into a MIME type and usable text, or throws a refusal that carries
 * a reason. The size is checked first, then the ending of the name picks an entry of kinds, and
 * the reader in that entry judges the bytes themselves. Word files are unpacked and then go the
 * same way as web pages, through readHtml.
 */
import { strFromU8, unzipSync } from "fflate"
import { MAX_UPLOAD_ATTACHMENT_SIZE_BYTES } from "#shared/records/chat-files/index.ts"
import { readHtml } from "./readHtml.ts"
import { readPdf } from "./readPdf.ts"
import { readPictureSize } from "./readPictureSize.ts"
import { refuseDocument } from "./refuseDocument.ts"

type ReadBytes = (bytes: Uint8Array) => string | null | Promise<string | null>

const officeType = "application/vnd.openxmlformats-officedocument.wordprocessingml.document"

/** In pixels, of one side. */
const longestPicture = 10_000
/** Begins Office documents that ask for a password. */
const lockedOffice = Buffer.from("d0cf11e0a1b11ae1", "hex")

const readText: ReadBytes = (bytes) => {
  // A zero byte counts as a sign of binary content. Malformed UTF-8 is not refused: the decoder
  // puts replacement characters in its place.
  if (bytes.includes(0)) throw refuseDocument("invalid")
  return new TextDecoder().decode(bytes).trim()
}

const readPicture: ReadBytes = (bytes) => {
  const size = readPictureSize(bytes)
  if (!size) throw refuseDocument("fail_open_image")
  if (Math.max(size.width, size.height) > longestPicture) throw refuseDocument("image_too_large")
  return null
}

const readWord: ReadBytes = (bytes) => {
  if (lockedOffice.equals(bytes.subarray(0, lockedOffice.length)))
    throw refuseDocument("encrypted_file")
  const name = "word/document.xml"
  const files = unzip(bytes, name)
  const xml = files?.[name]
  if (!xml) throw refuseDocument("invalid")
  // readHtml folds line breaks into spaces and drops Word's own tags, so each paragraph end
  // becomes an HTML paragraph tag, which it turns into a blank line. Without that, paragraphs
  // would run together.
  const paragraphs = strFromU8(xml)
    .replaceAll(/<w:(?:br|tab)\/>/g, " ")
    .replaceAll("</w:p>", "<p>")
  return readHtml(paragraphs).text
}

/** The files that libraries take, by their ending: what each is, and what reads it. */
const kinds: Readonly<Record<string, readonly [mimeType: string, read: ReadBytes]>> = {
  pdf: ["application/pdf", readPdf],
  docx: [officeType, readWord],
  csv: ["text/csv", readText],
  md: ["text/markdown", readText],
  txt: ["text/plain", readText],
  html: ["text/html", async (bytes) => readHtml((await readText(bytes)) ?? "").text],
  png: ["image/png", readPicture],
  jpg: ["image/jpeg", readPicture]
}

export const acceptedTypes: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries(kinds).map(([extension, [mimeType]]) => [mimeType, extension])
)

export interface ReadDocument {
  readonly mimeType: string
  /** What answers can use. Null for pictures. */
  readonly text: string | null
}

/** Refuses what is no document that answers could use. */
export async function readDocument(name: string, bytes: Uint8Array): Promise<ReadDocument> {
  if (bytes.length === 0) throw refuseDocument("file_empty")
  if (bytes.length > MAX_UPLOAD_ATTACHMENT_SIZE_BYTES) throw refuseDocument("file_too_large")
  // Only what follows the last dot counts: Report.Final.PDF gives pdf.
  const extension = /\.([^.]+)$/.exec(name.toLowerCase())?.[1] ?? ""
  // Looks at own keys only, or a file called notes.constructor would find what objects inherit.
  const kind = Object.hasOwn(kinds, extension) ? kinds[extension] : undefined
  if (!kind) throw refuseDocument("invalid")
  const [mimeType, read] = kind
  return { mimeType, text: await read(bytes) }
}

/** In bytes, unpacked: a small file can hold more than the memory does. */
const largestText = 64 * 1024 * 1024

function unzip(bytes: Uint8Array, wanted: string) {
  try {
    return unzipSync(bytes, {
      // The filter decides before an entry is unpacked, so the other entries cost no memory.
      filter: ({ name, originalSize }) => name === wanted && originalSize <= largestText
    })
  } catch {
    return null
  }
}
