/*
 * Shows the meeting page in the states it can be in, from a full summary to none, a running
 * recording and awkward texts. Each example sets the service's answer and mounts the real page on
 * the tab its query string names. Shared pieces are spread first, so that an example can override
 * single fields.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerMeeting } from "../examples/answerMeeting.ts"
import { anAppointment } from "../examples/answerMeetings.ts"
import { aSummary, aTranscript, citations } from "../examples/aTranscript.ts"
import { ExampleMeetings } from "../examples/ExampleMeetings.tsx"
import { MeetingNotesPage } from "../MeetingNotesPage.tsx"

/**
 * Only the meeting is required; the rest opens the summary in a frame of 620.
 */
const example = (
  meeting: Parameters<typeof answerMeeting>[0],
  queryString = "?tab=summary",
  frameHeight = 620
) => ({
  frameHeight,
  // The answer is set when the example renders, not when this module loads; otherwise the examples
  // would set theirs one after another before any was shown.
  Example() {
    answerMeeting(meeting)
    return (
      <ExampleMeetings queryString={queryString}>
        <MeetingNotesPage meetingId="spring" />
      </ExampleMeetings>
    )
  }
})

/**
 * One string with a right-to-left override, HTML inside Markdown and a javascript link, repeated
 * 60 times so that length is tried as well. It serves as title, summary and excerpt.
 */
const hostile = "\u202E<b>**Rinds**</b> [x](javascript:alert(1)) ".repeat(60)
/**
 * Both null means that no summary was ever begun. A status spread over it changes that: with
 * "failed" the summary is still null, but was tried.
 */
const noSummary = { summary: null, summaryStatus: null }
/**
 * The meeting's event carries no selfResponseStatus, and its selfEmail is null rather than
 * undefined.
 */
const { selfResponseStatus: _answer, selfEmail = null, ...appointment } = anAppointment(-30)
const calendarEvent = { ...appointment, selfEmail }

export default {
  title: "One meeting",
  examples: {
    "With its summary": example({
      calendarEvent,
      summary: aSummary,
      summaryCitations: [...citations],
      transcript: [...aTranscript(8000)],
      durationSeconds: 14_400
    }),
    "On the way to it": example({ ...noSummary, postProcessingStep: "summarizing" }),
    "It has failed": example({ ...noSummary, summaryStatus: "failed" }),
    "Nobody made one": example(noSummary),
    "Nobody said anything": example({ ...noSummary, transcript: [] }),
    "It still goes on": example({
      ...noSummary,
      status: "recording",
      transcript: null,
      durationSeconds: null
    }),
    "Its event": example(
      {
        calendarEvent: {
          ...calendarEvent,
          location: "Harbour 4, the room above the boilers",
          description: "1. Pictures\n2. Texts\n3. Who goes to the printer"
        }
      },
      "?tab=event"
    ),
    "Some words are missing": example({ isTranscriptPossiblyIncomplete: true }, "?tab=transcript"),
    "Hostile texts": example(
      {
        userTitle: hostile,
        summary: `${hostile}\n\n[${"a".repeat(10_000)}](citation:1)`,
        summaryCitations: [{ key: 1, startTime: 0, endTime: 1, excerpt: hostile }]
      },
      "?tab=summary",
      900
    )
  }
} satisfies GallerySection
