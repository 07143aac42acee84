/*
 * Checks how transcripts are named, joined, written and searched, all without drawing a page. The
 * entries are built by one small helper, and the same labels serve the tests for names and for
 * writing.
 */
import { expect, it } from "vitest"
import { anEntry } from "../examples/aTranscript.ts"
import { getDisplayedSpeakerName } from "./getDisplayedSpeakerName.ts"
import { joinDiarizedParagraphs, TranscriptParagraphs } from "./TranscriptParagraphs.ts"
import { TranscriptSearch } from "./TranscriptSearch.ts"
import { writeTranscript } from "./writeTranscript.ts"

/**
 * Holds the mode as well, so that it can be passed whole to writeTranscript and spread into
 * getDisplayedSpeakerName.
 */
const labels = {
  mode: "audio-in-out",
  audioInLabel: "You",
  audioOutLabel: "Others",
  getDiarizedSpeakerLabel: (speakerNumber: number) => `Speaker ${speakerNumber}`
}

const says = (content: string, startTime = 0, speakerId = "speaker_0") =>
  anEntry({ speakerId, content, startTime })

// A given name wins over the number in the id. An empty name counts as none, and the number shown
// is one higher than that in the id: speaker_0 becomes "Speaker 1".
it.each([
  { who: "one with a name", speakerId: "speaker_3", speakerName: "Nora", shown: "Nora" },
  { who: "the user", speakerId: "audio_in", speakerName: null, shown: "You" },
  {
    who: "one whose name was taken away",
    speakerId: "speaker_0",
    speakerName: "",
    shown: "Speaker 1"
  },
  { who: "the other end of the line", speakerId: "audio_out", speakerName: null, shown: "Others" }
])("says who speaks: $who", ({ shown, ...entry }) => {
  expect(getDisplayedSpeakerName({ ...labels, entry })).toBe(shown)
})

// The minute is counted from the first words of a paragraph, not from the entry before: 59 still
// joins what began at 0, while 60 starts anew although only a second has passed. Entries of
// audio_out stay apart even when they follow each other.
it.each([
  { when: "words go on", entries: [says("So ", 0), says(" we begin", 2)], texts: ["So we begin"] },
  { when: "a mark goes on", entries: [says("So", 0), says(", then", 2)], texts: ["So, then"] },
  {
    when: "there are no blanks",
    entries: [says("你好。", 0), says("再见", 2)],
    texts: ["你好。再见"]
  },
  {
    when: "a minute has passed since the first words",
    entries: [says("One", 0), says("two", 59), says("three", 60)],
    texts: ["One two", "three"]
  },
  {
    when: "several people may be behind one channel",
    entries: [says("Yes", 0, "audio_out"), says("No", 1, "audio_out")],
    texts: ["Yes", "No"]
  }
])("joins paragraphs when $when", ({ entries, texts }) => {
  expect(joinDiarizedParagraphs(entries).map(({ content }) => content)).toEqual(texts)
})

it("reads a transcript that changes as if it were new, and keeps what hasn't changed", () => {
  const [a, b, c] = [says("One", 0), says("two", 1), says("Three", 2, "speaker_1")]
  const paragraphs = new TranscriptParagraphs()
  const [first] = paragraphs.read([a, b, c])
  // In turn: an entry is added, the last one changes, the last one goes to the first speaker and
  // so joins the first paragraph, the end is cut off, nothing is left, and another beginning
  // appears.
  const transcripts = [
    [a, b, c, says("four", 3, "speaker_1")],
    [a, b, says("Three and", 2, "speaker_1")],
    [a, b, says("more", 2)],
    [a],
    [],
    [b, c]
  ]
  // It has to be the same object, not just an equal one, as a memoised component would draw an
  // equal copy again.
  expect(paragraphs.read(transcripts[0]!)[0]).toBe(first)
  // One reader goes through them all, so what it keeps from one transcript must not leak into the
  // next. The first is read twice in a row, which covers a transcript without changes.
  for (const transcript of transcripts) {
    expect(paragraphs.read(transcript)).toEqual(joinDiarizedParagraphs(transcript))
  }
})

it("writes all times with hours once one needs them", () => {
  // 4.9 seconds are cut to 4, not rounded to 5, and a start at exactly 3600 is enough to bring in
  // the hours.
  const transcript = [says("Hello", 4.9), says("Bye", 3600, "audio_in")]
  expect(writeTranscript(transcript.slice(0, 1), labels)).toBe("[00:04] Speaker 1: Hello")
  expect(writeTranscript(transcript, labels)).toBe(
    "[00:00:04] Speaker 1: Hello\n[01:00:00] You: Bye"
  )
})

it("finds words in all paragraphs, first from where somebody reads", () => {
  const search = new TranscriptSearch()
  const heard: unknown[] = []
  search.subscribe((event) => heard.push(event))
  search.read([says("The printer?"), says("No."), says("That  (PRINTER) waits"), says("printer")])
  // Somebody reads from paragraph 1 on, so the hit in paragraph 0 is passed over at first.
  search.open(1)
  search.find("(printer", false)
  // Other words start a new search. It has three hits, in paragraphs 0, 2 and 3, and begins with
  // the second. There the word starts at 7, after "That", two blanks and a bracket.
  search.find("printer", false)
  const { current } = search.getFound()
  // The same words again move by one hit: back to paragraph 0, then round the start to the last
  // one, which is number 3 of 3.
  search.find("printer", true)
  search.find("printer", true)
  expect(current).toEqual({ paragraph: 2, start: 7, end: 14 })
  expect(search.getFound().current?.paragraph).toBe(3)
  expect(heard.at(-1)).toEqual({ _tag: "Found", activeMatchOrdinal: 3, matches: 3 })
})
