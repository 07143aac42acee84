/*
 * Narrows a composer file to the fields of an upload and throws when its content is missing, so
 * later steps can rely on `data`.
 */
import type { LocalFile } from "../../composer/index.ts"

/** A file of a message with everything that an upload needs. */
export interface ReadyToUploadAttachment extends Pick<
  LocalFile,
  "localAttachmentId" | "type" | "name" | "mimeType" | "size"
> {
  readonly data: File
  readonly b64Data?: string
  readonly isAipEncrypted: boolean
}

export function toReadyToUploadAttachment(file: LocalFile): ReadyToUploadAttachment {
  const { localAttachmentId, type, name, mimeType, size, data, b64Data } = file
  if (!data) throw new Error(`No file data to upload for file: ${name}`)
  // An absent or empty `b64Data` leaves the key out.
  return {
    localAttachmentId,
    type,
    name,
    mimeType,
    size,
    data,
    ...(b64Data && { b64Data }),
    isAipEncrypted: file.isAipEncrypted ?? false
  }
}
