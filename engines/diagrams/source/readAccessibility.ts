/** What a source says for those who do not see the drawing. */
export interface Accessibility {
  readonly title: string | undefined
  readonly description: string | undefined
}

const titleLine = /^[^\S\n]*accTitle[^\S\n]*:[^\S\n]*([^\n]*)$/m
const descriptionLine = /^[^\S\n]*accDescr[^\S\n]*:[^\S\n]*([^\n]*)$/m
const descriptionBlock = /^[^\S\n]*accDescr[^\S\n]*\{([^}]*)\}/m

/** Takes those lines out of a text, which keeps its line numbers. Every kind of diagram may have them. */
export function readAccessibility(text: string): Accessibility & { readonly rest: string } {
  if (!text.includes("acc")) return { title: undefined, description: undefined, rest: text }
  let rest = text
  const take = (pattern: RegExp): string | undefined => {
    const found = pattern.exec(rest)
    if (!found) return undefined
    const breaks = found[0].replace(/[^\n]/g, "")
    rest = rest.slice(0, found.index) + breaks + rest.slice(found.index + found[0].length)
    return found[1]!.replace(/\s+/g, " ").trim() || undefined
  }
  const title = take(titleLine)
  return { title, description: take(descriptionBlock) ?? take(descriptionLine), rest }
}
