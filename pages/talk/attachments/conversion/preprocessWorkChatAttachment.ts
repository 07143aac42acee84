/*
 * Prepares an image attachment for upload: preprocesses its data, checks the size of the outcome,
 * and brings name, type and size into line with it. Failures in reading and size are returned, not
 * thrown, so a caller has to tell the error from the attachment.
 */
import { validateFileSize } from "../checks/fileErrors.ts"
import { translateFileError } from "../checks/translateFileError.ts"
import { getExtensionFromMimeType, replaceFileExtension } from "../kinds/acceptedFileTypes.ts"
import type { ReadyToUploadAttachment } from "../records/toReadyToUploadAttachment.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { UserFacingFileUploadError } from "../upload/UserFacingFileUploadError.ts"
import { preprocessFile } from "./preprocessFile.ts"

/** A picture as the service can look at it, or the error to show. Other files stay as they are. */
export async function preprocessWorkChatAttachment(
  attachment: ReadyToUploadAttachment,
  maxImageSizeBytes: number,
  t: TranslateChat
): Promise<ReadyToUploadAttachment | UserFacingFileUploadError> {
  if (attachment.type !== "image") return attachment
  const { name: filename } = attachment
  let data: File
  try {
    data = await preprocessFile(attachment.data)
  } catch (cause) {
    return new UserFacingFileUploadError(t("file_upload.error_file_read", { filename }), { cause })
  }
  // Measured after preprocessing, because a PNG can be larger than the GIF it came from.
  const sizeError = validateFileSize(data, maxImageSizeBytes)
  if (sizeError) return new UserFacingFileUploadError(translateFileError(sizeError, t))
  // The same object means that nothing was converted, so the record still holds.
  if (data === attachment.data) return attachment
  const extension = getExtensionFromMimeType(data.type)
  // A converted GIF still has its old name here. Where the new type has no known extension, it
  // keeps it.
  const name = extension === undefined ? filename : replaceFileExtension(filename, extension)
  return { ...attachment, name, data, mimeType: data.type, size: data.size }
}
