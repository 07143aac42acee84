/*
 * Reads a sequence diagram into participants, the groups around them and a flat list of events in
 * source order. The source is cut into statements, and one reader takes them in turn, with open
 * frames and boxes on a stack and the message numbering beside it. A participant comes into being
 * when its name is first used, so the order of the map is the order of the columns. After the last
 * statement `end` has to run, as it rejects what was left open.
 */
import { limits, tooDeep, tooMany } from "../../limits.ts"
import { readSettings } from "../../source/DiagramConfig.ts"
import { parseColor } from "../../source/parseColorBrightness.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import type {
  MessageEnd,
  Participant,
  ParticipantGroup,
  ParticipantKind,
  SequenceDiagram,
  SequenceEvent
} from "./SequenceDiagram.ts"

const kinds = new Set<string>([
  "participant",
  "actor",
  "boundary",
  "control",
  "entity",
  "database",
  "collections",
  "queue"
])
/** Names may hold blanks and hyphens, so "-x" ends one only where no "->" does. */
const message = /^([^:]+?)\s*(<<)?(--?)(>>?)\s*([+-])?\s*([^:]+?)\s*(?::\s*(.*))?$/
const plainMessage = /^([^:]+?)\s*(<<)?(--?)([x)])\s*([+-])?\s*([^:]+?)\s*(?::\s*(.*))?$/
const declaration =
  /^(create\s+)?(participant|actor)\s+((?:[^@]|@(?!\{))+?)(?:\s*@(\{.*\}))?(?:\s+as\s+(.+))?$/
const note = /^note\s+(left of|right of|over)\s+([^:]+?)\s*:\s*(.*)$/i
const frame = /^(loop|alt|opt|par|par_over|critical|break|rect)\b\s*(.*)$/
const part = /^(else|and|option)\b\s*(.*)$/
const activation = /^(activate|deactivate|destroy)\s+(.+)$/
const numbering = /^autonumber(?:\s+(\d{1,9}))?(?:\s+(\d{1,9}))?$/
const ignored = /^(?:links?|properties|details)\s/
const colorAndTitle = /^((?:rgb|hsl)a?\([^)]*\)|\S+)(?:\s+(.*))?$/i

const ends: Readonly<Record<string, MessageEnd>> = {
  ">>": "arrow",
  ">": "none",
  x: "cross",
  ")": "open"
}

export function parseSequence(source: PreparedSource): SequenceDiagram {
  const { rest, texts } = readTexts(source)
  const reader = new SequenceReader(source.title)
  // A statement may also end with a semicolon; one in an entity does not end it.
  for (const line of readSourceLines(rest).slice(1)) {
    // In "A->>B: x #59; y; B->>A: z" the first semicolon follows "#59" and stays, while the second
    // one parts two messages.
    for (const text of line.text.split(/(?<![#&][\w#]*);/)) {
      if (text.trim()) reader.read({ ...line, text: text.trim() })
    }
  }
  reader.end()
  // Taken only after the loop: `heading` is a plain value that a title statement replaces, so an
  // earlier copy would miss it.
  const { heading, participants, groups, events } = reader
  const { mirrorActors } = readSettings(source.config, "sequence")
  return {
    ...texts(heading),
    participants,
    groups,
    events,
    repeatsHeads: mirrorActors !== false
  }
}

class SequenceReader {
  heading: string | undefined
  readonly participants = new Map<string, Participant>()
  readonly groups: ParticipantGroup[] = []
  readonly events: SequenceEvent[] = []
  /** What is open: frames, and a box around participants. */
  readonly #open: { readonly isGroup: boolean; readonly line: SourceLine }[] = []
  #number: number | undefined
  #step = 1

  constructor(heading: string | undefined) {
    this.heading = heading
  }

  read(line: SourceLine): void {
    const { text } = line
    // Both limits are checked before a statement is read, so the statement that goes past one is
    // still taken and the next one fails.
    if (this.#open.length > limits.depth) throw errorAt(line, tooDeep)
    if (Math.max(this.events.length, this.participants.size) > limits.items) {
      throw errorAt(line, tooMany)
    }
    if (ignored.test(text)) return
    const [, heading] = /^title\b\s*:?\s*(.*)$/.exec(text) ?? []
    const [, start, step] = numbering.exec(text) ?? []
    const opened = frame.exec(text)
    const parted = part.exec(text)
    const switched = activation.exec(text)
    if (heading !== undefined) this.heading = heading
    else if (numbering.test(text)) {
      // "autonumber 10 5" numbers the next messages 10, 15 and 20. Without numbers, both start and
      // step go back to 1.
      this.#number = Number(start ?? 1)
      this.#step = Number(step ?? 1)
    } else if (text === "autonumber off") this.#number = undefined
    else if (text === "end") this.#close(line)
    else if (/^box\b/.test(text)) this.#openGroup(text.slice(3).trim(), line)
    else if (this.#readParticipant(text) || this.#readNote(text)) return
    else if (opened) {
      this.#open.push({ isGroup: false, line })
      this.events.push({ type: "open", word: opened[1]!, text: opened[2]! })
    } else if (parted && this.#open.length > 0) {
      this.events.push({ type: "part", text: parted[2]! })
    } else if (switched) {
      const type = switched[1] as "activate" | "deactivate" | "destroy"
      this.events.push({ type, participant: this.#take(switched[2]!) })
    } else if (!this.#readMessage(text)) {
      throw errorAt(line, "This is neither a message nor a participant.")
    }
  }

  end(): void {
    // The innermost open one is reported, at the line where it began.
    const open = this.#open.at(-1)
    if (open) throw errorAt(open.line, 'This has no "end".')
  }

  #close(line: SourceLine): void {
    const open = this.#open.pop()
    if (!open) throw errorAt(line, 'This "end" closes nothing.')
    // A box left no "open" event, so its end leaves no "close" either. This keeps the two kinds of
    // event in pairs.
    if (!open.isGroup) this.events.push({ type: "close" })
  }

  #openGroup(text: string, line: SourceLine): void {
    const [, color = "", title = ""] = colorAndTitle.exec(text) ?? []
    // Only a first word that is a color is split off: "transparent Team" has the title "Team".
    // Otherwise the whole text is the title.
    const isColor = color === "transparent" || parseColor(color)
    this.groups.push(isColor ? { color, title } : { color: undefined, title: text })
    this.#open.push({ isGroup: true, line })
  }

  #readParticipant(text: string): boolean {
    const found = declaration.exec(text)
    if (!found) return false
    const [, isCreated, word, id, data, label] = found
    // Taking the name first makes sure that the entry exists. One that was used earlier keeps its
    // column and group, and only its kind and label change.
    const participant = this.participants.get(this.#take(id!))!
    // A type in the data wins over the leading word. One that is not in `kinds` leaves the kind as
    // it was.
    const kind = /["']?type["']?\s*:\s*["']?(\w+)/.exec(data ?? "")?.[1] ?? word!
    if (kinds.has(kind)) participant.kind = kind as ParticipantKind
    if (label) participant.label = label
    if (isCreated) this.events.push({ type: "create", participant: participant.id })
    return true
  }

  #readNote(text: string): boolean {
    const found = note.exec(text)
    if (!found) return false
    const [, place, names = "", words = ""] = found
    const side = place!.toLowerCase().split(" ")[0] as "left" | "right" | "over"
    // A note stands over one or between two.
    const participants = names.split(",", 2).map((name) => this.#take(name.trim()))
    this.events.push({ type: "note", side, participants, text: words })
    return true
  }

  #readMessage(text: string): boolean {
    // The order matters for names with hyphens: "A-xB->>C" is a message from "A-xB" to "C", but
    // `plainMessage` would end the name at "A".
    const found = message.exec(text) ?? plainMessage.exec(text)
    if (!found) return false
    const [, fromName, back, line, arrow, sign, toName, words = ""] = found
    // The sender is taken first, so of two new names it gets the column further left.
    const [from, to] = [this.#take(fromName!), this.#take(toName!)]
    const start = back ? "arrow" : "none"
    const look = { start, end: ends[arrow!]!, isDotted: line === "--" } as const
    this.events.push({ type: "message", from, to, text: words, ...look, number: this.#number })
    // Counts on only while numbering is on; adding to undefined would give NaN.
    if (this.#number !== undefined) this.#number += this.#step
    // A plus opens the receiver's activation, a minus ends the sender's: "A->>+B" and later
    // "B-->>-A" both concern B. The event follows the message, so it takes effect after it.
    if (sign === "+") this.events.push({ type: "activate", participant: to })
    if (sign === "-") this.events.push({ type: "deactivate", participant: from })
    return true
  }

  #take(name: string): string {
    const id = name.trim()
    if (!this.participants.has(id)) {
      // Only a box that is innermost claims new names, and it is taken to be the latest group.
      // Inside a frame, or with nothing open, the group is -1. A known name keeps its first group.
      const group = this.#open.at(-1)?.isGroup ? this.groups.length - 1 : -1
      this.participants.set(id, { id, label: id, kind: "participant", group })
    }
    return id
  }
}
