/*
 * Builds the transcript, summary and citations that example meetings show. The three belong
 * together: the links in the summary carry the keys of the citations, and the citations quote the
 * lines of the transcript by their index.
 */
import { AUDIO_IN_SPEAKER_KEY } from "#shared/records/meetings/liveTranscript.ts"
import type { SummaryCitation, TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"

export const anEntry = (entry: Partial<TranscriptEntry> = {}): TranscriptEntry => {
  // The end follows a given start: a start of 10 ends at 12, unless the entry brings its own
  // `endTime`, since its fields are spread last.
  const { startTime = 0 } = entry
  return {
    speakerId: AUDIO_IN_SPEAKER_KEY,
    speakerName: null,
    content: "Good morning, can you hear me?",
    startTime,
    endTime: startTime + 2,
    ...entry
  }
}

/**
 * The citations below quote these lines by position, so a new line belongs at the end. Long, short
 * and right-to-left texts are mixed.
 */
const said = [
  [AUDIO_IN_SPEAKER_KEY, "I would like to begin with the spring catalogue."],
  ["speaker_0", "The printer wants the texts by Wednesday."],
  [
    "speaker_0",
    "If they come later, the whole edition moves behind Easter, and the market has nothing to hand out. I have asked them twice whether there is any room, and both times they said that the machine is booked to the last hour."
  ],
  ["speaker_1", "I can take the pictures tomorrow, when the cold room is quiet."],
  [AUDIO_IN_SPEAKER_KEY, "Good."],
  ["audio_out", "Let me ask the council about the stall."],
  ["speaker_1", "مرحبا، أستطيع أن أرسل الصور غدا."],
  [
    AUDIO_IN_SPEAKER_KEY,
    "Then the washed-rind cheeses get new pictures before Friday, the printer has all texts by Wednesday, and I write to the council myself, so that nobody has to wait for anybody else this time."
  ]
] as const

/** Somebody speaks every 1.8 seconds: 8,000 entries are four hours. */
export const aTranscript = (length: number): readonly TranscriptEntry[] =>
  Array.from({ length }, (_, index) => {
    // Starts over after the eighth line: entry 8 says the same as entry 0, but at 14.4 seconds.
    // Entries last 2 seconds and so overlap the next by 0.2.
    const [speakerId, content] = said[index % said.length]!
    const speakerName = speakerId === "speaker_1" ? "Amina" : null
    return anEntry({ speakerId, speakerName, content, startTime: index * 1.8 })
  })

export const aSummary = `## Spring catalogue

- The printer gets **all texts by Wednesday** [source](citation:1). Later, the edition moves behind Easter.
- Amina takes the pictures tomorrow [source](citation:2).
- This one names no passage [of the talk](citation:none).

Nora writes to the council about the stall [source](citation:3), and [the map](https://example.com/map) shows where it stands.`

/**
 * Key 1 starts at 3.6 seconds, which is entry 2 (2 × 1.8), and key 2 at entry 3. Key 3 starts at
 * 9000 seconds, entry 5000, which a short transcript doesn't reach. No key answers to the `none`
 * in the summary.
 */
export const citations: readonly SummaryCitation[] = [
  { key: 1, startTime: 3.6, endTime: 5.4, excerpt: said[2][1] + " " + said[7][1] },
  { key: 2, startTime: 5.4, endTime: 7.2, excerpt: said[3][1] },
  { key: 3, startTime: 9000, endTime: 9002, excerpt: said[5][1] }
]
