import {
  ImageFile,
  MAX_UPLOAD_ATTACHMENT_SIZE_BYTES,
  MAX_UPLOAD_IMAGE_SIZE_BYTES
} from "#shared/records/chat-files/index.ts"

/** Most disks take 255; an id and a dash stand before the name. */
const MAX_SAFE_NAME_BYTES = 180
const UPLOAD_FILE_NAME_FALLBACK = "file"

/** A name that can stand in any folder. */
export function sanitizeUploadFileName(fileName: string): string {
  const last = fileName.replaceAll("\\", "/").split("/").at(-1)!
  // oxlint-disable-next-line no-control-regex
  const name = last.replace(/[\u0000-\u001f\u007f]/g, "_").trim()
  return name === "" || name === "." || name === ".." ? UPLOAD_FILE_NAME_FALLBACK : name
}

/** Counts bytes as they are stored, and cuts no letter in two. */
export function truncatePreservingExtension(name: string, maxBytes = MAX_SAFE_NAME_BYTES): string {
  if (Buffer.byteLength(name) <= maxBytes) return name
  const dot = name.lastIndexOf(".")
  const extension = dot > 0 ? name.slice(dot) : ""
  const room = maxBytes - Buffer.byteLength(extension)
  return room <= 0 ? cutToBytes(name, maxBytes) : cutToBytes(name, room) + extension
}

function cutToBytes(text: string, maxBytes: number): string {
  let length = 0
  let end = 0
  for (const letter of text) {
    length += Buffer.byteLength(letter)
    if (length > maxBytes) break
    end += letter.length
  }
  return text.slice(0, end)
}

export interface AnnouncedFile {
  readonly fileName: string
  readonly mimeType: string
  readonly sizeBytes: number
}

/** A picture goes to the model as a whole. All else stays on the disk, where the agent reads what it needs. */
export function checkAttachmentPolicy({
  fileName: name,
  mimeType: type,
  sizeBytes
}: AnnouncedFile): "too_large" | null {
  const isPicture = ImageFile.supportedMimeType({ type, name }) !== undefined
  const limit = isPicture ? MAX_UPLOAD_IMAGE_SIZE_BYTES : MAX_UPLOAD_ATTACHMENT_SIZE_BYTES
  return sizeBytes > limit ? "too_large" : null
}

export class AttachmentPolicyError extends Error {
  override readonly name = "AttachmentPolicyError"
  readonly rejection: "too_large"
  readonly fileName: string

  constructor(rejection: "too_large", fileName: string) {
    super(`Attachment rejected (${rejection}): ${fileName}`)
    this.rejection = rejection
    this.fileName = fileName
  }
}
