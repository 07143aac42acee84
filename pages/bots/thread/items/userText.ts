import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { dayAndTime } from "../words/dayAndTime.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"

export interface TextBlock {
  readonly kind: "text" | "quote"
  readonly text: string
}

const QUOTE_LINE = /^> ?/

/** Lines behind ">" are quotes, as people write them themselves. */
export function blocksOf(text: string): readonly TextBlock[] {
  const blocks: { kind: TextBlock["kind"]; lines: string[] }[] = []
  for (const line of text.split("\n")) {
    const kind = QUOTE_LINE.test(line) ? "quote" : "text"
    const content = kind === "quote" ? line.replace(QUOTE_LINE, "") : line
    const block = blocks.at(-1)
    if (block?.kind === kind) block.lines.push(content)
    else blocks.push({ kind, lines: [content] })
  }
  return blocks.flatMap(({ kind, lines }) => {
    const joined = lines.join("\n")
    const text = kind === "quote" ? joined : joined.replaceAll(/^\n+|\n+$/g, "")
    return kind === "text" && text === "" ? [] : { kind, text }
  })
}

/** Where a quoted passage stands, in the words of whoever quotes it. */
function sourceOf(note: UserNote, speakerName: string, { quoteSource }: ThreadCopy): string {
  if ("message" in note) {
    const { role, at } = note.message
    const time = at === null ? null : utcTime(at)
    return role === "assistant" ? quoteSource.bot(speakerName, time) : quoteSource.user(time)
  }
  return note.heading === undefined ? note.path : quoteSource.heading(note.path, note.heading)
}

/** "2027-01-31 14:05 UTC" */
const utcTime = (at: number): string =>
  `${new Date(at).toISOString().slice(0, 16).replace("T", " ")} UTC`

const SOURCE_TIME = /^(— .*)(\d{4}-\d\d-\d\d) (\d\d:\d\d) UTC$/gm

/** A quote that was pasted names its message by universal time. Its reader gets their own. */
export const withLocalTimes = (quote: string, copy: ThreadCopy): string =>
  quote.replaceAll(SOURCE_TIME, (line, source: string, day: string, time: string) => {
    const at = Date.parse(`${day}T${time}Z`)
    return Number.isNaN(at) ? line : source + dayAndTime(at, copy)
  })

/** A text as one piece, for those who read no notes: each quote before the words, in their order. */
export function withNotesInline(
  text: string,
  notes: readonly UserNote[],
  speakerName: string,
  copy: ThreadCopy
): string {
  const isNumbered = text.includes("[quote ")
  const quotes = notes.map((note, index) => {
    const passage = note.passage.split("\n").map((line) => `> ${line}`)
    const number = isNumbered ? `[quote ${index + 1}] ` : ""
    const quote = [...passage, `> — ${number}${sourceOf(note, speakerName, copy)}`].join("\n")
    return note.note ? `${quote}\n\n${note.note}` : quote
  })
  return [...quotes, ...(text === "" ? [] : [text])].join("\n\n")
}
