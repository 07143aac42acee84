/*
 * Checks at run time the shapes that the imported types only promise to the compiler. Each
 * exported schema takes a whole list, so a single bad entry fails that list instead of being left
 * out. Small schemas for chips, uploads and typed objects are nested in the exported ones. Loose
 * objects let unknown keys through, while plain `z.object` drops them.
 */
import { z } from "zod"
import type { EditorContent } from "../content/EditorContent.ts"
import type { Annotation } from "./Annotation.ts"
import type { ChatInputFile } from "./ChatInputFile.ts"
import type { ReviewComment } from "./ReviewComment.ts"

/**
 * All of these keys have to be there, though an empty string passes. Further attributes of a chip
 * survive the parse because the object is loose.
 */
const chipSchema = z.looseObject({
  slashType: z.string(),
  selectedValue: z.string(),
  selectedLabel: z.string(),
  selectedDescription: z.string(),
  subType: z.string(),
  icon: z.string(),
  iconUrl: z.string(),
  componentName: z.string(),
  skillId: z.string()
})

/** What a composer holds, read back from where it was kept. */
export const editorContentSchema: z.ZodType<EditorContent> = z.array(
  z.discriminatedUnion("type", [
    z.object({
      type: z.literal("text"),
      content: z.string(),
      isPasted: z.literal(true).exactOptional()
    }),
    z.object({ type: z.literal("slash"), content: chipSchema })
  ])
)

/**
 * A missing `label` or `target` is fine, but `exactOptional` rejects a key that is present with
 * the value undefined. A new field of `Annotation` has to be added here too, or parsing drops it.
 */
export const annotationsSchema: z.ZodType<readonly Annotation[]> = z.array(
  z.object({
    id: z.string(),
    comment: z.string(),
    label: z.string().exactOptional(),
    target: z
      .object({
        sessionId: z.string(),
        messageId: z.string(),
        anchor: z.object({
          selectedText: z.string(),
          textBefore: z.string(),
          textAfter: z.string()
        })
      })
      .exactOptional()
  })
)

/**
 * Only `type` is checked. Whatever else belongs to that type stays in the result as it came.
 */
const typedObject = z.looseObject({ type: z.string() })

/**
 * The cast bridges the gap between the loose `source` and `anchor` and the exact unions of
 * `ReviewComment`, so the compiler does not notice when the two drift apart.
 */
export const reviewCommentsSchema = z.array(
  z.looseObject({
    id: z.string(),
    type: z.string(),
    instruction: z.string(),
    source: typedObject,
    anchor: typedObject
  }) as unknown as z.ZodType<ReviewComment>
)

/**
 * An unknown `status` or `referenceType` fails the parse, so a new kind of upload needs its own
 * branch here.
 */
const uploadSchema = z.discriminatedUnion("status", [
  z.looseObject({ status: z.literal("uploading"), progress: z.number() }),
  z.looseObject({
    status: z.literal("uploaded"),
    reference: z.discriminatedUnion("referenceType", [
      z.looseObject({ referenceType: z.literal("storage_url"), storageUrl: z.string() }),
      z.looseObject({ referenceType: z.literal("message_file"), reference: z.unknown() }),
      z.looseObject({ referenceType: z.literal("ressource_id"), ressource_id: z.string() })
    ]),
    preview: z
      .discriminatedUnion("type", [
        z.object({ type: z.literal("browser_read_url"), url: z.string() }),
        z.object({ type: z.literal("data_url"), dataUrl: z.string() })
      ])
      .optional()
  })
])

/**
 * `is` picks the branch. Optional facts such as `url` or `isAipEncrypted` are not listed, but pass
 * through unchecked.
 */
export const chatInputFilesSchema: z.ZodType<readonly ChatInputFile[]> = z.array(
  z.discriminatedUnion("is", [
    z.looseObject({
      is: z.literal("library-document"),
      type: z.string(),
      name: z.string(),
      id: z.string(),
      library_id: z.string()
    }),
    z.looseObject({
      is: z.literal("local-file"),
      localAttachmentId: z.string(),
      type: z.string(),
      name: z.string(),
      mimeType: z.string(),
      size: z.number(),
      b64Data: z.string(),
      upload: uploadSchema
    })
  ])
) as unknown as z.ZodType<readonly ChatInputFile[]>
