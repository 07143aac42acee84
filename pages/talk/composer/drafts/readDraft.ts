import type { z } from "zod"
import { normalizeMessage } from "../defaults/normalizeMessage.ts"
import { normalizeRestorableFile } from "../input-data/normalizeRestorableFile.ts"
import {
  annotationsSchema,
  chatInputFilesSchema,
  editorContentSchema,
  reviewCommentsSchema
} from "../input-data/schemas.ts"
import type { StoredDraft } from "./composerDrafts.ts"
import type { DraftContent } from "./DraftContent.ts"

/** Takes out of a stored draft what is still good. Damage to one half leaves the other. */
export function readDraft({
  serializedMessage,
  serializedFiles,
  serializedAnnotations = "[]",
  serializedReviewComments = "[]"
}: StoredDraft): DraftContent {
  const files = (parseJson(chatInputFilesSchema, serializedFiles) ?? []).flatMap(
    (file) => normalizeRestorableFile(file) ?? []
  )
  const message = parseJson(editorContentSchema, serializedMessage)
  const annotations = parseJson(annotationsSchema, serializedAnnotations) ?? []
  const reviewComments = parseJson(reviewCommentsSchema, serializedReviewComments) ?? []
  return { message: normalizeMessage(message, files) ?? [], files, annotations, reviewComments }
}

export const writeDraft = ({
  message,
  files,
  annotations,
  reviewComments
}: DraftContent): StoredDraft => ({
  serializedMessage: JSON.stringify(message),
  serializedFiles: JSON.stringify(files.flatMap((file) => normalizeRestorableFile(file) ?? [])),
  ...(annotations.length > 0 && { serializedAnnotations: JSON.stringify(annotations) }),
  ...(reviewComments.length > 0 && {
    serializedReviewComments: JSON.stringify(reviewComments)
  })
})

function parseJson<Value>(schema: z.ZodType<Value>, text: string): Value | undefined {
  try {
    return schema.safeParse(JSON.parse(text)).data
  } catch {
    // No JSON: nothing can be read of it.
    return undefined
  }
}
