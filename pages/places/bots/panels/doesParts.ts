/** A piece of what a routine does: words, or a document that it names. */
export type DoesPart =
  | { readonly kind: "text"; readonly text: string }
  | { readonly kind: "document"; readonly path: string }

/** In backticks, or as it stands: a name with an ending, and the folders before it. */
const PATH_CANDIDATE = /`([^`\n]+)`|((?:[\p{L}\p{N}_-]+\/)*[\p{L}\p{N}_-]+\.[a-z]{2,5})\b/gu

/** `pathOf` gives the document that a written path means, or null. */
export function toDoesParts(
  does: string,
  pathOf: (written: string) => string | null
): readonly DoesPart[] {
  const parts: DoesPart[] = []
  let from = 0
  for (const match of does.matchAll(PATH_CANDIDATE)) {
    const path = pathOf((match[1] ?? match[2]!).trim())
    if (path === null) continue
    if (match.index > from) parts.push({ kind: "text", text: does.slice(from, match.index) })
    parts.push({ kind: "document", path })
    from = match.index + match[0].length
  }
  if (from < does.length) parts.push({ kind: "text", text: does.slice(from) })
  return parts
}
