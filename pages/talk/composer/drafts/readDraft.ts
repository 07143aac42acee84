/*
 * Turns the content of a draft into JSON strings and back, with a string for each part. Reading
 * checks the parts one by one against their schemas, so that a damaged part becomes empty and the
 * others stay.
 */
import type { z } from "zod"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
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
  // Files come before the message, which is normalised against those that survived: the chip of a
  // lost file goes too.
  const files = (read(chatInputFilesSchema, serializedFiles) ?? []).flatMap(
    (file) => normalizeRestorableFile(file) ?? []
  )
  const message = read(editorContentSchema, serializedMessage)
  const annotations = read(annotationsSchema, serializedAnnotations) ?? []
  const reviewComments = read(reviewCommentsSchema, serializedReviewComments) ?? []
  return { message: normalizeMessage(message, files) ?? [], files, annotations, reviewComments }
}

/**
 * Empty annotations and comments are left out; the defaults of `readDraft` supply them again.
 */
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

/**
 * A failed check has no `data`, so damaged text ends as undefined and the caller's `??` decides.
 */
const read = <Value>(schema: z.ZodType<Value>, text: string): Value | undefined =>
  schema.safeParse(parseJson(text)).data
