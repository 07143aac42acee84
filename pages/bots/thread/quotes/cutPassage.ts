/** In UTF-16 units. The bot has the whole text: the beginning tells which one is meant. */
const MAX_PASSAGE_LENGTH = 4000

/** The beginning of a long text, up to the end of a word. */
export function cutPassage(text: string): string {
  if (text.length <= MAX_PASSAGE_LENGTH) return text
  const cut = text.slice(0, MAX_PASSAGE_LENGTH - 1)
  return `${cut.replace(/\s\S{0,80}$/, "").trimEnd()}…`
}
