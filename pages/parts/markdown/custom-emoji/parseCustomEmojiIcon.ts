import { normalizeShortcode } from "#shared/records/custom-emoji/index.ts"

const CUSTOM_EMOJI_SHORTCODE_REGEX = /^[\w+-]{2,64}$/

/** The shortcode when an icon is an emoji of the workspace, such as ":our-logo:". */
export function parseCustomEmojiIcon(value: unknown): string | null {
  if (typeof value !== "string" || value.length < 4) return null
  if (!value.startsWith(":") || !value.endsWith(":")) return null
  const shortcode = value.slice(1, -1)
  return CUSTOM_EMOJI_SHORTCODE_REGEX.test(shortcode) ? normalizeShortcode(shortcode) : null
}
