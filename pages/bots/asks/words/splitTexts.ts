export interface InboxText {
  readonly headline: string
  readonly details: string | null
}

/** A question and what explains it: the first line, up to a question mark with more behind it. */
export function toInboxText(text: string): InboxText {
  const [line = "", ...others] = text.trim().split("\n")
  const end = /\?(?=\s+\S)/.exec(line)
  const headline = end ? line.slice(0, end.index + 1) : line
  const details = [line.slice(headline.length).trim(), others.join("\n").trim()]
    .filter(Boolean)
    .join("\n")
  return { headline: headline.trimEnd(), details: details || null }
}

/** In characters. */
const NOTICE_TITLE_MAX = 90

/** Their dot ends no sentence. In lower case. */
const ABBREVIATIONS: ReadonlySet<string> = new Set([
  "approx",
  "ca",
  "cf",
  "dr",
  "e.g",
  "etc",
  "fig",
  "i.e",
  "inc",
  "jr",
  "ltd",
  "mr",
  "mrs",
  "ms",
  "no",
  "prof",
  "sr",
  "st",
  "vs"
])

export interface NoticeText {
  readonly title: string
  readonly body: string | null
}

/** What a bot tells, as a title and the rest of it. */
export function splitNoticeText(text: string): NoticeText {
  const [line = "", ...others] = text.trim().split("\n")
  const [title, rest] = cutTitle(line.trimEnd())
  const body = [rest, others.join("\n").trim()].filter(Boolean).join("\n")
  return { title, body: body || null }
}

function cutTitle(line: string): readonly [title: string, rest: string] {
  const end = sentenceEndOf(line)
  if (end !== null && end <= NOTICE_TITLE_MAX) return [line.slice(0, end), line.slice(end).trim()]
  if (line.length <= NOTICE_TITLE_MAX) return [line, ""]
  const blank = line.lastIndexOf(" ", NOTICE_TITLE_MAX)
  const cut = blank > 0 ? blank : NOTICE_TITLE_MAX
  return [`${line.slice(0, cut).trimEnd()}…`, `…${line.slice(cut).trimStart()}`]
}

/** Just after the mark that ends the first sentence. Null where none ends before the line does. */
export function sentenceEndOf(line: string): number | null {
  for (const { index } of line.matchAll(/[.!?](?=\s+\p{Lu})/gu)) {
    if (line[index] !== "." || !isShortened(line.slice(0, index))) return index + 1
  }
  return null
}

/** Whether a dot would belong to the last word. */
function isShortened(before: string): boolean {
  const word = lastWordOf(before)
  return ABBREVIATIONS.has(word) || /^\p{L}$/u.test(word) || /\d$/.test(word)
}

/** Longer ones are no abbreviations, and a text may be nothing but words that might be. */
const LONGEST_WORD = 20

const lastWordOf = (text: string): string =>
  text
    .slice(-LONGEST_WORD)
    .split(/\s/)
    .at(-1)!
    .replace(/^[("'“‘]+/, "")
    .toLowerCase()

export interface Summary {
  readonly line: string
  readonly rest: string
}

/** The first sentence of what somebody is for, and the others. */
export function splitSummary(summary: string): Summary {
  const pieces: string[] = []
  for (const piece of summary.trim().split(/(?<=[.!?])\s+(?=\p{Lu})/u)) {
    const last = pieces.at(-1)
    const word = last === undefined ? "" : lastWordOf(last).replace(/[.!?]$/, "")
    if (last !== undefined && (ABBREVIATIONS.has(word) || /^[a-z]$/.test(word))) {
      pieces[pieces.length - 1] = `${last} ${piece}`
    } else pieces.push(piece)
  }
  const [line = "", ...rest] = pieces
  return { line: line.replace(/\.$/, ""), rest: rest.join(" ") }
}
