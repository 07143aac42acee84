/** Its words can't stand in the line of a title. */
const BEGINS_BLOCK = /^\s*(?:[-*+]\s|\d+\.\s|[#>\n|`~])/
const LEADING_EMOJI = /^(\p{RGI_Emoji})\s+/v

/** A post with its title before its words. */
export function withTitle(title: string | null, markdown: string): string {
  const trimmed = title?.trim() ?? ""
  if (trimmed === "") return markdown
  const named = trimmed.replace(LEADING_EMOJI, "$1\u{a0}")
  const bold = `**${/[.!?…:]$/.test(named) ? named : `${named}.`}**`
  return BEGINS_BLOCK.test(markdown) ? `${bold}\n\n${markdown}` : `${bold} ${markdown}`
}
