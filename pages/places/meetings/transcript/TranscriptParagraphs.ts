import { needsSpaceBetween } from "#shared/helpers/values/needsSpaceBetween.ts"
import { getDiarizedSpeakerNumber } from "#shared/records/meetings/liveTranscript.ts"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"

/** So far from a paragraph's start, an entry still joins it. */
const MAX_PARAGRAPH_SECONDS = 60

/**
 * Joins what one speaker says into paragraphs. A transcript can grow by a word at a time, for hours: what has not
 * changed since the last reading is not joined again, and its paragraphs stay the same objects.
 */
export class TranscriptParagraphs {
  #entries: readonly TranscriptEntry[] = []
  #paragraphs: readonly TranscriptEntry[] = []
  /** For each paragraph, the place of its first entry. */
  #firstEntries: number[] = []

  read(entries: readonly TranscriptEntry[]): readonly TranscriptEntry[] {
    if (entries === this.#entries) return this.#paragraphs
    const same = countSame(this.#entries, entries)
    this.#entries = entries
    // The last unchanged entry may go on in the first one that has changed.
    const kept = this.#firstEntries.findLastIndex((first) => first < same)
    const paragraphs = this.#paragraphs.slice(0, Math.max(0, kept))
    const firstEntries = this.#firstEntries.slice(0, paragraphs.length)
    for (let index = this.#firstEntries[kept] ?? 0; index < entries.length; index += 1) {
      const entry = entries[index]!
      const last = paragraphs.at(-1)
      if (last && continues(last, entry)) {
        paragraphs[paragraphs.length - 1] = join(last, entry)
      } else {
        paragraphs.push(entry)
        firstEntries.push(index)
      }
    }
    this.#firstEntries = firstEntries
    this.#paragraphs = paragraphs
    return paragraphs
  }
}

export const joinDiarizedParagraphs = (
  entries: readonly TranscriptEntry[]
): readonly TranscriptEntry[] => new TranscriptParagraphs().read(entries)

function countSame(before: readonly TranscriptEntry[], now: readonly TranscriptEntry[]): number {
  let count = 0
  while (count < now.length && before[count] === now[count]) count += 1
  return count
}

/** Only speakers that the service tells apart: "the others" may be two people who talk in turn. */
const continues = (paragraph: TranscriptEntry, { speakerId, startTime }: TranscriptEntry) =>
  paragraph.speakerId === speakerId &&
  getDiarizedSpeakerNumber(speakerId) !== null &&
  startTime - paragraph.startTime < MAX_PARAGRAPH_SECONDS

function join(paragraph: TranscriptEntry, entry: TranscriptEntry): TranscriptEntry {
  const [before, after] = [paragraph.content.trimEnd(), entry.content.trimStart()]
  const blank = needsSpaceBetween(before, after) ? " " : ""
  return {
    ...paragraph,
    content: `${before}${blank}${after}`,
    endTime: Math.max(paragraph.endTime, entry.endTime)
  }
}
