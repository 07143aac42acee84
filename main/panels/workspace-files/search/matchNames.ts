import type { NameSearch } from "#shared/desktop/modules/index.ts"

export type MatchedNames = Pick<NameSearch, "matches" | "truncated">

/** Finds a text in the names of files, or in their whole paths when it has a slash. */
export function matchNames(paths: readonly string[], text: string, limit: number): MatchedNames {
  const needle = lowerCase(text)
  const matches: MatchedNames["matches"][number][] = []
  for (const path of paths) {
    const nameStart = needle.includes("/") ? 0 : path.lastIndexOf("/") + 1
    const found = lowerCase(path.slice(nameStart)).indexOf(needle)
    if (found < 0) continue
    if (matches.length === limit) return { matches, truncated: true }
    const start = nameStart + found
    matches.push({ path, start, end: start + needle.length })
  }
  return { matches, truncated: false }
}

/** Every character stays at its place: some have more in lower case, such as "İ". */
function lowerCase(text: string): string {
  const lowered = text.toLowerCase()
  if (lowered.length === text.length) return lowered
  return Array.from(text, (character) => {
    const lower = character.toLowerCase()
    return lower.length === character.length ? lower : character
  }).join("")
}
