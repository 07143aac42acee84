import { setImmediate as pause } from "node:timers/promises"
import type { NameSearch } from "#shared/desktop/modules/index.ts"
import type { ListedFiles } from "./listFiles.ts"
import { matchNames } from "./matchNames.ts"

/** What a person looks through. */
const MAX_MATCHES = 1000
/** After it, the process does something else for a moment. */
const STEP_MS = 5

export async function searchNames(
  { texts, isTruncated: isListingTruncated }: ListedFiles,
  text: string,
  signal: AbortSignal
): Promise<NameSearch> {
  const matches: NameSearch["matches"][number][] = []
  let truncated = false
  let begunAt = performance.now()
  for (const listed of texts) {
    const found = matchNames(pathsIn(listed), text, MAX_MATCHES - matches.length)
    matches.push(...found.matches)
    truncated = found.truncated
    if (truncated) break
    if (performance.now() - begunAt > STEP_MS) {
      await pause(undefined, { signal })
      begunAt = performance.now()
    }
  }
  return { matches, truncated, isListingTruncated }
}

/** With "\uFFFD" a name is no text, and nothing could open the file. */
const pathsIn = (listed: string): readonly string[] =>
  listed.split("\0").filter((path) => path !== "" && !path.includes("\uFFFD"))
