import type { FontUsage } from "../FontUsage.ts"
import { faceFamily } from "../names/fontFamilies.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { fontScriptBucket } from "../scripts.ts"

/** Which face drew the text of a family that a deck names, and how well. */
export interface FontResolution {
  readonly requested: string
  readonly resolved: string | null
  readonly runs: number
  /** Some text was drawn bold or slanted that the face has no letters for. */
  readonly syntheticBold: boolean
  readonly syntheticItalic: boolean
  /** How many different characters of each script the face lacked. */
  readonly missingGlyphs: Readonly<Record<string, number>>
}

interface Entry {
  readonly requested: string
  readonly resolved: string | null
  runs: number
  syntheticBold: boolean
  syntheticItalic: boolean
  readonly missing: Set<string>
}

/** Gathers over one rendering. */
export class FontResolutionRecorder {
  readonly #entries = new Map<string, Entry>()

  record(
    usage: FontUsage,
    font: ParsedFont | null,
    synthetic: boolean,
    missing: Iterable<string>
  ): void {
    const resolved = (font && faceFamily(font)) ?? null
    const key = `${usage.family}\0${resolved ?? ""}`
    let entry = this.#entries.get(key)
    if (!entry) {
      entry = {
        requested: usage.family,
        resolved,
        runs: 0,
        syntheticBold: false,
        syntheticItalic: false,
        missing: new Set()
      }
      this.#entries.set(key, entry)
    }
    entry.runs += usage.runs
    entry.syntheticBold ||= synthetic && usage.bold
    entry.syntheticItalic ||= synthetic && usage.italic
    for (const char of missing) entry.missing.add(char)
  }

  /** In the order in which the fonts were met. */
  summarize(): readonly FontResolution[] {
    return Array.from(this.#entries.values(), ({ missing, ...entry }) => ({
      ...entry,
      missingGlyphs: countByScript(missing)
    }))
  }
}

function countByScript(chars: ReadonlySet<string>): Readonly<Record<string, number>> {
  const counts: Record<string, number> = {}
  for (const char of chars) {
    const script = fontScriptBucket(char)
    if (script) counts[script] = (counts[script] ?? 0) + 1
  }
  return counts
}
