/*
 * Shows transcripts and a summary in the design gallery, each in a scrolling frame with example
 * data around it. Most transcripts go through a wrapper that keeps renamed speakers in its own
 * state, and one grows word by word on a timer. Nothing that is changed here outlasts the
 * component.
 */
import { useEffect, useState, type ReactNode } from "react"
import type { TranscriptEntry } from "#shared/records/meetings/meetingDetails.ts"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { anEntry, aSummary, aTranscript, citations } from "./examples/aTranscript.ts"
import { ExampleMeetings } from "./examples/ExampleMeetings.tsx"
import { MeetingSummary } from "./summary/MeetingSummary.tsx"
import { TranscriptReader, type TranscriptReaderProps } from "./transcript/TranscriptReader.tsx"

/**
 * Made once for the module, so that the examples share one long array instead of building it at
 * each render.
 */
const hours = aTranscript(8000)

const example = (children: ReactNode, frameHeight = 640) => ({
  Example: () => (
    <ExampleMeetings>
      <div className="h-dvh overflow-y-auto p-8">{children}</div>
    </ExampleMeetings>
  ),
  frameHeight
})

/**
 * Further props are spread last, so an example can replace the defaults, as "bot" does with the
 * mode.
 */
function Reader({
  transcript: given,
  ...props
}: Pick<TranscriptReaderProps, "transcript"> & Partial<TranscriptReaderProps>) {
  const [transcript, setTranscript] = useState(given)
  // A name belongs to a speaker, not to a paragraph: each entry with the same id gets it. Null
  // takes the name away.
  const rename = (speakerId: string, speakerName: string | null) =>
    setTranscript(
      transcript.map((entry) => (entry.speakerId === speakerId ? { ...entry, speakerName } : entry))
    )
  return (
    <TranscriptReader
      meetingId="spring"
      mode="audio-in-out"
      transcript={transcript}
      onRenameSpeaker={rename}
      {...props}
    />
  )
}

/**
 * The third entry lends its words to the paragraph that grows.
 */
const words = hours[2]!.content.split(" ")

/** A word comes four times a second. */
function LiveReader() {
  const [count, setCount] = useState(1)
  useEffect(() => {
    // Counts from 1 to the number of words and then starts over: with ten words, 10 % 10 + 1 is 1.
    // The paragraph is never empty.
    const timer = setInterval(() => setCount((last) => (last % words.length) + 1), 250)
    return () => clearInterval(timer)
  }, [])
  const content = words.slice(0, count).join(" ")
  // Two finished entries stay as they are, while the last is built anew with each word.
  const transcript: readonly TranscriptEntry[] = [
    ...hours.slice(0, 2),
    anEntry({ speakerId: "speaker_1", content, startTime: 4 })
  ]
  return (
    <TranscriptReader
      meetingId="spring"
      mode="audio-in-out"
      isLive
      transcript={transcript}
      onRenameSpeaker={() => {}}
    />
  )
}

export default {
  title: "Meetings",
  examples: {
    "A transcript of four hours": example(<Reader transcript={hours} />),
    "A passage of it": example(<Reader transcript={hours} passageTime={9000} />),
    "Recorded in the call": example(<Reader transcript={hours.slice(0, 8)} mode="bot" />),
    "Words that come": example(<LiveReader />, 320),
    "A long name": example(
      <Reader transcript={[anEntry({ speakerName: "Donaudampfschifffahrt".repeat(8) })]} />,
      160
    ),
    "A summary": example(
      <MeetingSummary
        summary={aSummary}
        citations={citations}
        hasHours
        onOpenCitation={() => {}}
      />,
      420
    )
  }
} satisfies GallerySection
