/** In characters. Sections begin at headings, and long ones also at paragraphs. */
const SHORT_SECTION = 2000
const LONG_SECTION = 8000

const heading = /^#{1,6}(?:\s|$)/
const paragraph = /^\p{L}/u
const definition = /^ {0,3}\[([^[\]]+)\]:/
const footnote = /^ {0,3}\[\^[^[\]]+\]:/m

/**
 * Cuts a document where one block ends and the next one owes it nothing, so that each section can be drawn by
 * itself. The sections get the definitions of the links that they refer to.
 */
export function cutMarkdownSections(text: string): readonly string[] {
  // Notes are counted through the whole text.
  if (text.length < LONG_SECTION || footnote.test(text)) return [text]
  const definitions = new Map<string, string>()
  const sections: string[] = []
  let section: string[] = []
  let length = 0
  let open: RegExp | null = null
  let isAfterGap = false
  for (const line of text.split(/\r\n?|\n/)) {
    const canBegin =
      (length >= SHORT_SECTION && heading.test(line)) ||
      (length >= LONG_SECTION && paragraph.test(line))
    if (canBegin && isAfterGap && !open) {
      sections.push(section.join("\n"))
      section = []
      length = 0
    }
    section.push(line)
    length += line.length + 1
    isAfterGap = line.trim() === ""
    if (open) {
      if (open.test(line)) open = null
      continue
    }
    open = findOpened(line)
    const label = definition.exec(line)?.[1]
    if (label !== undefined && !definitions.has(toKey(label))) definitions.set(toKey(label), line)
  }
  sections.push(section.join("\n"))
  return sections.map((section) => withDefinitions(section, definitions))
}

/** What ends a block that may hold anything, when the line begins one and does not end it. */
function findOpened(line: string): RegExp | null {
  const fence = /^ {0,3}(`{3,}(?=[^`]*$)|~{3,})/.exec(line)?.[1]
  if (fence) return new RegExp(`^ {0,3}${fence}${fence.charAt(0)}*\\s*$`)
  if (/^ {0,3}<!--/.test(line)) return line.includes("-->") ? null : /-->/
  const element = /^ {0,3}<(pre|script|style|textarea)\b/i.exec(line)?.[1]
  const end = element === undefined ? null : new RegExp(`</${element}>`, "i")
  return end?.test(line) ? null : end
}

function withDefinitions(section: string, definitions: ReadonlyMap<string, string>): string {
  if (definitions.size === 0) return section
  const labels = new Set(
    Array.from(section.matchAll(/\[([^[\]]+)\]/g), ([, label = ""]) => toKey(label))
  )
  const lines = [...labels].flatMap((label) => definitions.get(label) ?? [])
  return lines.length === 0 ? section : `${section}\n\n${lines.join("\n")}`
}

const toKey = (label: string): string => label.trim().replace(/\s+/g, " ").toLowerCase()
