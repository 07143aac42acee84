import { z } from "zod"

/** Drawings may run scripts: only pictures made of points. */
export const CUSTOM_EMOJI_ALLOWED_CONTENT_TYPES: readonly string[] = [
  "image/png",
  "image/gif",
  "image/webp",
  "image/jpeg"
]

export const CUSTOM_EMOJI_MAX_RAW_UPLOAD_BYTES = 2 * 1024 * 1024

/** As texts name it between colons. */
export const customEmojiShortcodeSchema = z.string().regex(/^[a-z0-9_+-]{2,64}$/)

/** In characters. */
export const maxCustomEmojiDescriptionLength = 200
