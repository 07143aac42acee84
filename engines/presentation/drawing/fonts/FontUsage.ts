/** What a rendering drew in one family and style. */
export interface FontUsage {
  /** As the deck names it. */
  readonly family: string
  /** Each one code point. */
  readonly chars: ReadonlySet<string>
  readonly bold: boolean
  readonly italic: boolean
  /** How many pieces of text. */
  readonly runs: number
}

/** Told by whoever draws text, read by whoever puts the fonts into the result. */
export interface FontUsageCollector {
  add(family: string, text: string, bold: boolean, italic: boolean): void
  /** In the order of their first text. */
  usages(): readonly FontUsage[]
}

export function createFontUsageCollector(): FontUsageCollector {
  const found = new Map<string, FontUsage & { readonly chars: Set<string>; runs: number }>()
  return {
    add(family, text, bold, italic) {
      const key = `${family}\0${bold}\0${italic}`
      let usage = found.get(key)
      if (!usage) found.set(key, (usage = { family, chars: new Set(), bold, italic, runs: 0 }))
      usage.runs++
      for (const char of text) usage.chars.add(char)
    },
    usages: () => [...found.values()]
  }
}
