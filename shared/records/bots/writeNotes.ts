import type { UserNote } from "./userMessages.ts"

/** Between a passage and what its user says of it. */
export const NOTE_WORDS = "  note:"

/**
 * The notes of a message as the bot reads them, and as they are weighed. Each line of a passage is a quote,
 * so nothing in it passes for another note or its source.
 */
export const writeNotes = (notes: readonly UserNote[]): string => notes.map(writeNote).join("\n")

function writeNote(note: UserNote): string {
  const words = note.note ?? ""
  return [
    sourceOf(note),
    ...note.passage.split("\n").map((line) => `  > ${line}`),
    ...(words === "" ? [] : [NOTE_WORDS, ...words.split("\n").map((line) => `  ${line}`)])
  ].join("\n")
}

function sourceOf(note: UserNote): string {
  if ("message" in note) {
    const { role, at } = note.message
    return `- message of ${role}${at === null ? "" : ` at ${new Date(at).toISOString()}`}`
  }
  const heading = note.heading === undefined ? "" : `, under ${JSON.stringify(note.heading)}`
  return `- document ${JSON.stringify(note.path)}${heading}`
}
