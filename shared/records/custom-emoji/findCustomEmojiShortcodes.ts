/** Between the colons. */
const MAX_RAW_SHORTCODE_LENGTH = 64

/** An emoji of the workspace that a text names, such as ":our-logo:". */
export interface CustomEmojiMatch {
  readonly start: number
  readonly end: number
  /** Normalized, without colons. */
  readonly shortcode: string
  /** As it stands in the text, with its colons. */
  readonly value: string
}

const candidate = new RegExp(`:([\\w+-]{2,${MAX_RAW_SHORTCODE_LENGTH}}):`, "g")

export function normalizeShortcode(shortcode: string): string {
  return shortcode.toLowerCase()
}

export function findCustomEmojiShortcodes(text: string): CustomEmojiMatch[] {
  if (!text.includes(":")) return []
  const matches: CustomEmojiMatch[] = []
  for (const match of text.matchAll(candidate)) {
    const [value, shortcode = ""] = match
    const start = match.index
    const end = start + value.length
    if (hasValidLeftBoundary(text, start, matches.at(-1)?.end ?? -1) && !isWord(text, end)) {
      matches.push({ start, end, shortcode: normalizeShortcode(shortcode), value })
    }
  }
  return matches
}

/** Where a shortcode begins that the end of a text leaves open. */
export function findTrailingCandidateStart(
  text: string,
  searchFrom: number,
  lastAcceptedEnd: number
): number | undefined {
  const start = text.lastIndexOf(":")
  if (start < 0 || start < searchFrom) return undefined
  const body = text.slice(start + 1)
  const isCandidate = body.length <= MAX_RAW_SHORTCODE_LENGTH && /^[\w+-]*$/.test(body)
  return isCandidate && hasValidLeftBoundary(text, start, lastAcceptedEnd) ? start : undefined
}

/** Not in a time of day, an address or `std::string::npos`; but one emoji may follow another. */
function hasValidLeftBoundary(text: string, start: number, lastAcceptedEnd: number): boolean {
  return start === lastAcceptedEnd || !(isWord(text, start - 1) || text[start - 1] === ":")
}

function isWord(text: string, index: number): boolean {
  return /[\p{L}\p{N}_]/u.test(text.charAt(index))
}
