/** What a source says about its diagram as a whole. */
export interface DiagramTexts {
  /** Stands above the drawing. */
  readonly heading: string | undefined
  /** What a screen reader says: first, and when asked for more. */
  readonly title: string | undefined
  readonly description: string | undefined
}

const titleLine = /^[^\S\n]*accTitle[^\S\n]*:[^\S\n]*([^\n]*)$/m
const descriptionLine = /^[^\S\n]*accDescr[^\S\n]*:[^\S\n]*([^\n]*)$/m
const descriptionBlock = /^[^\S\n]*accDescr[^\S\n]*\{([^{}]*)\}/m

/**
 * Takes the lines for screen readers out of a text, which keeps its line numbers. Every kind of diagram may
 * have them. Without them its heading serves.
 */
export function readTexts(source: { readonly text: string; readonly title: string | undefined }): {
  readonly rest: string
  readonly texts: (heading?: string) => DiagramTexts
} {
  let rest = source.text
  const take = (pattern: RegExp): string | undefined => {
    const found = rest.includes("acc") ? pattern.exec(rest) : null
    if (!found) return undefined
    const breaks = found[0].replace(/[^\n]/g, "")
    rest = rest.slice(0, found.index) + breaks + rest.slice(found.index + found[0].length)
    return found[1]!.replace(/\s+/g, " ").trim() || undefined
  }
  const title = take(titleLine)
  const [long, short] = [take(descriptionBlock), take(descriptionLine)]
  const description = long ?? short
  return {
    rest,
    texts: (heading = source.title) => ({ heading, title: title ?? heading, description })
  }
}
