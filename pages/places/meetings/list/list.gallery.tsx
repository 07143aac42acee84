/*
 * Lays out the meetings page in its various conditions, to be looked at side by side. Each example
 * pairs answers of the service with what the recorder has not saved yet, an address query and a
 * height for the frame.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { aMeeting, anAppointment, answerMeetings, aSaveState } from "../examples/answerMeetings.ts"
import { ExampleMeetings } from "../examples/ExampleMeetings.tsx"
import { MeetingNotesPage } from "../MeetingNotesPage.tsx"

type Service = Parameters<typeof answerMeetings>[0]

const example = (
  service: Service,
  { saveStates = [], queryString = "" }: Partial<Parameters<typeof ExampleMeetings>[0]> = {},
  frameHeight = 760
) => ({
  frameHeight,
  // Sets its answers while rendering, before the page below is drawn, so that the page reads those
  // of its own example.
  Example() {
    answerMeetings(service)
    return (
      <ExampleMeetings saveStates={saveStates} queryString={queryString}>
        <MeetingNotesPage />
      </ExampleMeetings>
    )
  }
})

/**
 * A title that tries to break the row: a mark that turns the direction of writing, HTML, Markdown
 * and a link, sixty times over for length. It should appear as plain, shortened text.
 */
const hostile = "\u202E<b>**Rinds**</b> [x](javascript:alert(1)) ".repeat(60)

/**
 * The last statuses lie 3 or 303 days back by turns: “scheduled” at 3, “joining” at 303, “failed”
 * at 3 again. So several share a day, and some fall far behind the rest. The final meeting has
 * neither title nor date.
 */
const inEachState = [
  aMeeting({ id: "1", days: 0, status: "recording", endedAt: null, summaryStatus: null }),
  aMeeting({ id: "2", days: 0, status: "recording", type: "bot", endedAt: null }),
  aMeeting({ id: "3", days: 0, status: "processing", summaryStatus: null }),
  aMeeting({ id: "4", summaryStatus: "pending", postProcessingStep: "transcribing" }),
  aMeeting({ id: "5", summaryStatus: "pending", postProcessingStep: "summarizing" }),
  aMeeting({ id: "6", summaryStatus: "failed", postProcessingStep: "failed" }),
  aMeeting({ id: "7", userTitle: hostile }),
  ...(
    [
      "scheduled",
      "joining",
      "failed",
      "cancelled",
      "rate_limited",
      "max_duration_reached",
      "error"
    ] as const
  ).map((status, index) => aMeeting({ id: status, days: 3 + (index % 2) * 300, status })),
  aMeeting({ id: "8", calendarEventTitle: null, scheduledAt: null, startedAt: null, endedAt: null })
]

/**
 * With 12 recordings a group is a recurring one, with 1 it is not. One participant has no name, to
 * show how that is drawn.
 */
const group = (id: string, recordingCount: number) => ({
  id,
  latestMeeting: aMeeting({ id, calendarEventTitle: id }),
  recordingCount,
  isRecurring: recordingCount > 1,
  participants: ["Nora Lindqvist", "Idris", null].map((name) => ({ name, profilePicUrl: null })),
  additionalParticipantCount: recordingCount
})

export default {
  title: "Meetings list",
  examples: {
    "With a calendar": example({
      events: [
        anAppointment(-0.5, { title: "Cheese by cheese" }),
        anAppointment(0.1),
        anAppointment(2, { title: hostile })
      ],
      recorded: { "in -0.5": { id: "spring" } }
    }),
    "In each state": example({ meetings: inEachState }, {}, 1500),
    "Not saved yet": example(
      {},
      {
        saveStates: [
          aSaveState(),
          aSaveState({
            meetingId: "2",
            title: hostile,
            failureReason: "refused",
            status: "failed"
          }),
          aSaveState({ meetingId: "spring", isKnownToService: true, status: "saving" })
        ]
      }
    ),
    "By series": example(
      { groups: [group("Morning round", 12), group("Stocktaking", 1)] },
      { queryString: "?by=series" }
    ),
    "Nothing yet": example({ meetings: [] }, {}, 520),
    "Nothing yet, with bots": example(
      { meetings: [], recordsHere: false, flags: { optimus_prime: true } },
      {},
      620
    ),
    "Nothing yet, and nothing is recorded": example(
      { meetings: [], recordsHere: false, flags: {} },
      {},
      520
    ),
    "The service is away": example({
      // Fails each read, so that the page shows what it has to say without any data.
      read: async () => {
        throw new Error("away")
      }
    })
  }
} satisfies GallerySection
