import type { UserContentInput } from "#shared/service/code/content.ts"
import {
  getLocalFilePreviewUrl,
  type ChatInputFile,
  type UploadReference
} from "../../../talk/composer/index.ts"
import type { AttachmentPreview } from "../../session-records/index.ts"
import { getMessageFileKey, type MessageFileChunk } from "../../session/index.ts"

interface AttachedFiles {
  readonly data: { readonly files: readonly ChatInputFile[] }
  readonly canUseFileUpload: boolean
}

/** The attached files as parts of the message. Whoever asks has seen to it that all are uploaded. */
export const getFileContentFromFiles = ({
  data,
  canUseFileUpload
}: AttachedFiles): UserContentInput[] => (canUseFileUpload ? data.files.map(toFileContent) : [])

function toFileContent(file: ChatInputFile): UserContentInput {
  if (file.is !== "local-file") {
    throw new Error("Code file attachment submission requires local files")
  }
  if (file.upload.status !== "uploaded") {
    throw new Error("Code file attachment upload is still in progress")
  }
  const part = messageFileFromAttachmentReference(file.upload.reference)
  if (!part) throw new Error("Code file attachment submission requires a message file reference")
  return part
}

/** Null for a place in the storage of chats, which coding sessions do not read. */
export function messageFileFromAttachmentReference(
  reference: UploadReference
): MessageFileChunk | null {
  switch (reference.referenceType) {
    case "message_file":
      return reference.reference as MessageFileChunk
    case "ressource_id": {
      const { ressource_id: id } = reference
      return id === "" ? null : { type: "resource_id", subType: "attachment", id }
    }
    case "storage_url":
      return null
    default:
      throw new Error("Unhandled attachment reference")
  }
}

/** How the message shows its files until the service knows them. */
export function getAttachmentsFromFormData({
  data,
  canUseFileUpload
}: AttachedFiles): AttachmentPreview[] {
  if (!canUseFileUpload) return []
  return data.files.flatMap((file) => {
    if (file.is !== "local-file" || file.upload.status !== "uploaded") return []
    const part = messageFileFromAttachmentReference(file.upload.reference)
    const uri = getLocalFilePreviewUrl(file)
    if (!part || !uri) return []
    const { name, mimeType, size } = file
    return [{ resourceId: getMessageFileKey(part), name, mimeType, size, uri }]
  })
}
