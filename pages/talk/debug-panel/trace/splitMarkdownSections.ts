/**
 * Walks through a text line by line and starts a section at each heading outside of a fence. Lines
 * before the first heading go to a preamble, which is dropped when blank.
 */
export interface MarkdownSection {
  readonly title: string
  readonly content: string
}

const preamble = "Preamble"

/** Cuts a long prompt at its headings. A number sign in a code block is none. */
export function splitMarkdownSections(value: string): readonly MarkdownSection[] {
  const sections: { readonly title: string; readonly lines: string[] }[] = [
    { title: preamble, lines: [] }
  ]
  // The marker that opened the current code block; the other kind does not close it.
  let fence: string | null = null
  for (const line of value.split(/\r?\n/)) {
    const marker = /^\s*(```|~~~)/.exec(line)?.[1]
    if (marker && fence === null) fence = marker
    else if (marker === fence) fence = null
    const heading = fence === null && !marker ? /^#{1,6}\s+(\S.*)$/.exec(line) : null
    if (heading) sections.push({ title: heading[1]!.trimEnd(), lines: [] })
    else sections.at(-1)!.lines.push(line)
  }
  return sections
    .map(({ title, lines }) => ({ title, content: lines.join("\n").trim() }))
    .filter(({ title, content }) => content !== "" || title !== preamble)
}
