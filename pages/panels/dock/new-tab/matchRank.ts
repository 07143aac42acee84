/**
 * How well a title answers a search, lower for better: 0 begins with it, 1 has a word that begins with
 * each of its words, 2 contains them, 3 needs the subtitle. Null when a word is nowhere.
 */
export function matchRank(query: string, title: string, subtitle = ""): 0 | 1 | 2 | 3 | null {
  const words = normalise(query).split(/\s+/).filter(Boolean)
  if (words.length === 0) return null
  const heading = normalise(title)
  const below = normalise(subtitle)
  if (!words.every((word) => heading.includes(word) || below.includes(word))) return null
  if (heading.startsWith(words.join(" "))) return 0
  const parts = heading.split(/[^\p{L}\p{N}]+/u)
  if (words.every((word) => parts.some((part) => part.startsWith(word)))) return 1
  return words.every((word) => heading.includes(word)) ? 2 : 3
}

/** Neither capitals nor accents tell words apart. */
function normalise(text: string): string {
  return text.normalize("NFKD").replace(/\p{M}/gu, "").toLowerCase()
}
