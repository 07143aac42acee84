export { ImageFile, type ImageData } from "./ImageFile.ts"

/** In which the service takes files that are sent through it, as form data: `file` and its kind, `type`. */
export const PROXIED_FILE_UPLOAD_PATH = "/api/file"

/** For one file of a message. */
export const MAX_UPLOAD_ATTACHMENT_SIZE_BYTES = 100 * 1024 * 1024
/** For a picture that a model looks at. */
export const MAX_UPLOAD_IMAGE_SIZE_BYTES = 20 * 1024 * 1024

/** Why the service does not take a file. */
export const FILE_REJECTIONS = [
  "uploads_disabled",
  "unsupported_type",
  "unknown_type",
  "invalid_text_content",
  "empty_file",
  "too_large"
] as const
export type FileRejection = (typeof FILE_REJECTIONS)[number]

/** The reason of a refusal that carries one of these, as `rejection`, and the `fileName`. */
export const FILE_UPLOAD_REJECTED = "file_upload_rejected"
