import { z } from "zod"
import { parseJson } from "../helpers/values/parseJson.ts"
import { dateTime } from "../records/chat/schemas.ts"
import {
  customEmojiShortcodeSchema,
  maxCustomEmojiDescriptionLength
} from "../records/custom-emoji/limits.ts"
import { procedure, router } from "./procedures.ts"

const emojiSchema = z.object({
  shortcode: z.string(),
  /** The shortcode of the emoji that this one is another name of. */
  aliasOf: z.string().nullable(),
  isPinned: z.boolean(),
  description: z.string().nullable(),
  tags: z.array(z.string()),
  createdBy: z
    .object({ name: z.string().exactOptional(), email: z.string().exactOptional() })
    .nullable(),
  createdAt: dateTime
})

const listRequest = z.object({
  filter: z.enum(["all", "pinned"]).default("all"),
  /** In shortcodes, descriptions and tags. */
  search: z.string().default(""),
  limit: z.int().positive().max(100).default(50),
  cursor: z.string().nullish()
})

const listPage = z.object({ items: z.array(emojiSchema), nextCursor: z.string().optional() })

const detailsSchema = z.object({
  description: z.string().max(maxCustomEmojiDescriptionLength).nullable(),
  tags: z.array(z.string().max(40)).max(20)
})

/** What is left out stays. */
const changeSchema = z.object({
  shortcode: z.string(),
  isPinned: z.boolean().exactOptional(),
  description: detailsSchema.shape.description.exactOptional(),
  tags: detailsSchema.shape.tags.exactOptional()
})

/** A form with the picture as `file`, and the rest as JSON in `details`. */
const uploadSchema = z
  .instanceof(FormData)
  .transform((form) => ({ file: form.get("file"), details: form.get("details") }))
  .pipe(
    z.object({
      file: z.instanceof(File),
      details: z
        .string()
        .transform(parseJson)
        .pipe(detailsSchema.extend({ shortcode: customEmojiShortcodeSchema }))
    })
  )

export type CustomEmojiItem = z.infer<typeof emojiSchema>
export type CustomEmojiListRequest = z.output<typeof listRequest>
export type CustomEmojiChange = z.infer<typeof changeSchema>
export type CustomEmojiUpload = z.output<typeof uploadSchema>

export interface CustomEmojiHandlers {
  readonly list: (request: CustomEmojiListRequest) => z.input<typeof listPage>
  readonly create: (upload: CustomEmojiUpload) => Promise<z.input<typeof emojiSchema>>
  readonly update: (change: CustomEmojiChange) => z.input<typeof emojiSchema>
  readonly delete: (shortcode: string) => void
}

/** The emojis of the open workspace. Who administers it may change them. */
export const customEmojiRouter = (handlers: CustomEmojiHandlers) =>
  router({
    /** By shortcode. */
    list: procedure
      .input(listRequest)
      .output(listPage)
      .query(({ input }) => handlers.list(input)),
    /** A conflict when the workspace has one of that name. */
    create: procedure
      .input(uploadSchema)
      .output(emojiSchema)
      .mutation(({ input }) => handlers.create(input)),
    update: procedure
      .input(changeSchema)
      .output(emojiSchema)
      .mutation(({ input }) => handlers.update(input)),
    /** Its other names go with it. */
    delete: procedure
      .input(emojiSchema.pick({ shortcode: true }))
      .mutation(({ input }) => handlers.delete(input.shortcode))
  })
