import type { UserNote } from "#shared/records/bots/userMessages.ts"
import {
  IconFile,
  IconOpeningQuotationMark,
  IconPaperclip,
  type IconComponent
} from "../../../base/design-system/index.ts"
import { toFileNameParts } from "../../documents/index.ts"
import { dayAndTime } from "../words/dayAndTime.ts"
import type { ThreadCopy } from "../words/useThreadCopy.ts"
import type { ChipSource } from "./ChipSource.ts"

const LABEL_CHARS = 32
/** For whoever hears it. */
const NAME_CHARS = 120

interface ChipLook {
  readonly Icon: IconComponent
  readonly label: string
}

export function chipLookOf(chip: ChipSource): ChipLook {
  switch (chip.kind) {
    case "quote":
      return {
        Icon: IconOpeningQuotationMark,
        label: firstWordsOf(chip.note.passage, LABEL_CHARS)
      }
    case "document":
      return { Icon: IconFile, label: cutAt(fullNameOf(chip), LABEL_CHARS) }
    default:
      return { Icon: IconPaperclip, label: cutAt(fullNameOf(chip), LABEL_CHARS) }
  }
}

const fullNameOf = (chip: Exclude<ChipSource, { kind: "quote" }>): string =>
  chip.kind === "document" ? toFileNameParts(chip.path).fileName : chip.name

const graphemes = new Intl.Segmenter()

/** As people count them. Of a long text only the beginning is looked at. */
const charactersOf = (text: string, max: number): string[] =>
  Array.from(graphemes.segment(text.slice(0, 8 * max)), ({ segment }) => segment)

function cutAt(text: string, max: number): string {
  const characters = charactersOf(text, max)
  return characters.length <= max ? text : `${characters.slice(0, max - 1).join("")}…`
}

/** The beginning of a passage in one line, up to the end of a word where that isn't far back. */
export function firstWordsOf(passage: string, max: number): string {
  const line = passage
    .slice(0, 16 * max)
    .trim()
    .replaceAll(/\s+/g, " ")
  const characters = charactersOf(line, max)
  if (characters.length <= max) return line
  const cut = characters.slice(0, max - 1)
  const space = cut.lastIndexOf(" ")
  const words = space > max * 0.55 ? cut.slice(0, space) : cut
  return `${words.join("").replace(/[\s,.:;]+$/, "")}…`
}

/** Where a passage stands. */
export function sourceLabel(note: UserNote, speakerName: string, copy: ThreadCopy): string {
  if ("message" in note) {
    return note.message.role === "user" ? copy.chip.yourMessage : copy.chip.messageOf(speakerName)
  }
  const name = toFileNameParts(note.path).fileName
  return note.heading === undefined ? name : copy.chip.underHeading(name, note.heading)
}

/** The same for whoever hears it, with the time of a message. */
function quoteFrom(note: UserNote, speakerName: string, copy: ThreadCopy): string {
  const source = sourceLabel(note, speakerName, copy)
  const at = "message" in note ? note.message.at : null
  return at === null ? source : copy.chip.at(source, dayAndTime(at, copy))
}

/** What a chip is called. */
export const chipName = (chip: ChipSource, speakerName: string, copy: ThreadCopy): string =>
  chip.kind === "quote"
    ? copy.chip.quote(
        quoteFrom(chip.note, speakerName, copy),
        firstWordsOf(chip.note.passage, NAME_CHARS)
      )
    : copy.chip[chip.kind](fullNameOf(chip))
