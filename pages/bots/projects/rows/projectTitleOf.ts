export const DEFAULT_EMOJI = "📁"
const LEADING_EMOJI = /^(\p{RGI_Emoji})/v

export interface ProjectTitle {
  readonly emoji: string
  readonly name: string
}

/** Where nobody has chosen an emoji, the one that the name begins with is meant. */
export function projectTitleOf(emoji: string, name: string): ProjectTitle {
  const own = emoji.trim() || DEFAULT_EMOJI
  if (own !== DEFAULT_EMOJI) return { emoji: own, name }
  const trimmed = name.trim()
  const leading = LEADING_EMOJI.exec(trimmed)?.[1]
  const rest = trimmed.slice(leading?.length).trim()
  return leading !== undefined && rest !== ""
    ? { emoji: leading, name: rest }
    : { emoji: own, name }
}
