/*
 * Reads the notes and files that came with a user's message out of bot events. Each can arrive in
 * two forms: as an event of its own kind with structured data, or as the first tag of a
 * "wake_tags" event, whose content is text to be parsed line by line. Both forms end in the same
 * types, and events of another kind give null. Single notes or lines that can't be read are left
 * out.
 */
import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import { UserFileSchema, type UserFile, type UserNote } from "#shared/records/bots/userMessages.ts"
import { NOTE_WORDS } from "#shared/records/bots/writeNotes.ts"
import { field, list, text } from "../events/readers.ts"
import type { UserNotes } from "./ThreadItem.ts"

/** What the user has quoted along with a message. Null for events of another kind. */
export function userNotesOf({ kind, data }: BotEvent): UserNotes | null {
  if (kind === "document_notes") {
    // Missing flags have different defaults: words are taken to be there unless denied, files only
    // when stated. The tag form below keeps to the same defaults.
    return {
      notes: list(data["notes"]).flatMap((note) => readDocumentNote(note) ?? []),
      hasWords: data["hasWords"] !== false,
      hasFiles: data["hasFiles"] === true
    }
  }
  const tag = firstTag(kind, data, "document_notes")
  if (tag === null) return null
  const attributes = field(tag, "attributes")
  return {
    notes: notesOfText(text(field(tag, "content")) ?? ""),
    hasWords: field(attributes, "words") !== "none",
    hasFiles: field(attributes, "files") === "attached"
  }
}

/**
 * Only the first tag is looked at. One of the wanted name further back gives null.
 */
const firstTag = (kind: string, data: BotEvent["data"], name: string): unknown => {
  const [tag] = kind === "wake_tags" ? list(data["tags"]) : []
  return field(tag, "tag") === name ? tag : null
}

export function readDocumentNote(value: unknown): UserNote | null {
  const passage = text(field(value, "passage"))
  if (passage === null) return null
  const note = text(field(value, "note")) ?? ""
  const message = field(value, "message")
  const role = field(message, "role")
  // A known role makes it a note on a message, and a path is then not looked at. Any other value
  // needs a path to become a note on a document.
  if (role === "user" || role === "assistant") {
    const at = field(message, "at")
    const id = text(field(message, "id"))
    return {
      message: { ...(id !== null && { id }), role, at: typeof at === "number" ? at : null },
      passage,
      note
    }
  }
  const path = text(field(value, "path"))
  const heading = text(field(value, "heading"))
  return path === null ? null : { path, ...(heading !== null && { heading }), passage, note }
}

/**
 * "- message of user at 2027-01-31T14:05:00Z" matches, and so does the line without its time.
 */
const MESSAGE_SOURCE = /^- message of (?<role>\w+)(?: at (?<at>\S+))?$/
/**
 * Path and heading are matched with their quotation marks, since sourceOfLine hands them to
 * JSON.parse as they are.
 */
const DOCUMENT_SOURCE =
  /^- document (?<path>"(?:[^"\\]|\\.)*")(?:, under (?<heading>"(?:[^"\\]|\\.)*"))?$/

/** Notes as a bot reads them, line by line: a hostile one costs no more than its length. */
export function notesOfText(content: string): readonly UserNote[] {
  const notes: ReadNote[] = []
  for (const line of content.split("\n")) {
    const source = sourceOfLine(line)
    const note = notes.at(-1)
    // A source line is tested first, so it begins a new note even in the middle of the words of
    // the one before.
    if (source) notes.push({ source, passage: [], words: null })
    else if (note?.words) note.words.push(line.replace(/^ {1,2}/, ""))
    else if (note && line === NOTE_WORDS) note.words = []
    else if (line.startsWith("  > ")) note?.passage.push(line.slice(4))
  }
  return notes.map(toNote)
}

type NoteSource =
  | Pick<Extract<UserNote, { path: string }>, "path" | "heading">
  | Pick<Extract<UserNote, { message: object }>, "message">

interface ReadNote {
  readonly source: NoteSource
  readonly passage: string[]
  /** What its user says of the passage, once that has begun. */
  words: string[] | null
}

const toNote = ({ source, passage, words }: ReadNote): UserNote => ({
  ...source,
  passage: passage.join("\n"),
  note: words?.join("\n") ?? ""
})

function sourceOfLine(line: string): NoteSource | null {
  const message = MESSAGE_SOURCE.exec(line)?.groups
  if (message) {
    // A missing time is parsed as empty text, which gives NaN and so ends as null, like one that
    // is no date.
    const at = Date.parse(message["at"] ?? "")
    const role = message["role"] === "user" ? "user" : "assistant"
    return { message: { role, at: Number.isNaN(at) ? null : at } }
  }
  const document = DOCUMENT_SOURCE.exec(line)?.groups
  if (!document) return null
  const { path = "", heading } = document
  return {
    path: JSON.parse(path) as string,
    ...(heading !== undefined && { heading: JSON.parse(heading) as string })
  }
}

const FILE_LINE =
  /^- (?<uri>\S+) "(?<name>(?:[^"\\]|\\.)*)" \((?<mimeType>[^,)]*), (?<size>\d+) bytes\)$/

/** What the user has attached. Null for events of another kind. */
export function userFilesOf({ kind, data }: BotEvent): readonly UserFile[] | null {
  if (kind === "user_files") {
    // One file that doesn't fit the schema empties the whole list, while in the text form below
    // only the line concerned is lost.
    return UserFileSchema.array().safeParse(data["files"]).data ?? []
  }
  const tag = firstTag(kind, data, "user_files")
  if (tag === null) return null
  return (text(field(tag, "content")) ?? "").split("\n").flatMap((line) => {
    const { uri, name, mimeType, size } = FILE_LINE.exec(line)?.groups ?? {}
    // The named groups match together or not at all, so testing the uri is enough for the others.
    if (uri === undefined) return []
    return [{ uri, name: name!, mimeType: mimeType!, size: Number(size) }]
  })
}
