import { z } from "zod"

const entrySchema = z.object({
  /** Names the stored picture within its workspace. */
  asset: z.string(),
  description: z.string().nullable(),
  tags: z.array(z.string()),
  /** The shortcode of the emoji that this one is another name of. */
  aliasOf: z.string().nullable()
})

/** A workspace's emojis by their shortcodes, without colons. */
export const customEmojiCatalogResponseSchema = z.object({
  emojis: z.record(z.string(), entrySchema)
})

export type CustomEmojiCatalogEntry = z.infer<typeof entrySchema>
export type CustomEmojiCatalogResponse = z.infer<typeof customEmojiCatalogResponseSchema>
export type CustomEmojiCatalog = CustomEmojiCatalogResponse["emojis"]
