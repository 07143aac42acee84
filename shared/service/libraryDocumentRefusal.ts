import { z } from "zod"

/** Why the service doesn't take a document. It stands as `reason` in the refusal. */
export const libraryDocumentRefusalSchema = z.enum([
  "invalid",
  "skipped_as_duplicate",
  "upload_limit_reached",
  "image_too_large",
  "file_too_large",
  "fail_open_image",
  "file_empty",
  "encrypted_file"
])

export type LibraryDocumentRefusal = z.infer<typeof libraryDocumentRefusalSchema>
