/*
 * Makes finished meetings with transcripts from a few fixed talks. A short description (title,
 * days ago, minutes) goes through record, which works out the times, wraps them in a calendar
 * event and has talk fill the length with sentences. hearCall uses the same talks for a meeting
 * that exists already, and returns only its finish.
 */
import { randomUUID } from "node:crypto"
import type { MeetingFinish } from "#shared/service/meetingNotes.ts"
import { anEvent } from "./calendar.ts"
import type { StoredMeeting } from "./Meetings.ts"

const MINUTE_MS = 60_000
const DAY_MS = 24 * 60 * MINUTE_MS
const SECONDS_PER_SENTENCE = 7

/**
 * The keys are the titles that record and hearCall look up without a check, so each recorded title
 * needs a talk here, with at least one sentence.
 */
const talks: Readonly<Record<string, readonly string[]>> = {
  "Morning round": [
    "Good morning. The washed-rind cheeses are on their shelves, forty wheels.",
    "The printer wants the texts of the catalogue by Wednesday noon.",
    "I take the pictures tomorrow, as soon as the cold room is quiet.",
    "Then I write the captions tonight, and you read them before nine.",
    "The pump of the second boiler leaks again. I call the workshop today."
  ],
  "Market stalls: who brings what": [
    "The council gives us the corner stall, the one beside the fountain.",
    "We need two tables and the long awning. Idris brings both on Friday.",
    "Let us take Bluecap and Fjellost, and leave the goat's cheese at home.",
    "The price list has to say who made the cheese and from which milk.",
    "I ask the baker whether we get forty rolls by seven."
  ],
  "Names for the spring cheeses": [
    "Low Tide is taken, the brewery has a beer of that name.",
    "What about Morning Fog? It is pale and it comes from the shore.",
    "I ask the council whether the name is free. You have an answer by Friday."
  ],
  "The cold room after the power failure": [
    "It was nine degrees at four in the morning, for fifty minutes.",
    "The soft cheeses go to the kitchen today, nobody sells them any more.",
    "I order the alarm that calls us, and Idris puts it up."
  ],
  "Yearly stocktaking": [
    "Shelf by shelf, and nobody counts alone.",
    "Row one has twelve wheels of Low Tide, all of them turned last week.",
    "Two wheels are cracked. Put them aside for the soup kitchen.",
    "The list says nine, and I see eight. We count that row again.",
    "Write down the weight as well. The scale is off by twenty grams: I take it to the workshop."
  ]
}

/** By title: how many days ago, and how long people talked. */
const meetings = [
  { title: "Morning round", daysAgo: 1, minutes: 12 },
  { title: "Market stalls: who brings what", daysAgo: 2, minutes: 41 },
  { title: "Morning round", daysAgo: 2, minutes: 9 },
  { title: "Morning round", daysAgo: 5, minutes: 15 },
  { title: "Yearly stocktaking", daysAgo: 9, minutes: 240 }
] as const

/** What somebody finds who has recorded meetings for two weeks. */
export const exampleMeetings = (now: number): readonly StoredMeeting[] => record(meetings, now)

/** What the same person has kept with another service. */
export const meetingsFromElsewhere = (now: number): readonly StoredMeeting[] =>
  record(
    [
      { title: "Names for the spring cheeses", daysAgo: 16, minutes: 25 },
      { title: "The cold room after the power failure", daysAgo: 20, minutes: 38 }
    ],
    now
  )

/** What a bot brings home from a call. */
export const hearCall = ({ id, startedAt }: StoredMeeting, endedAt: string): MeetingFinish => ({
  id,
  title: null,
  startedAt,
  endedAt,
  transcript: talk(talks["Market stalls: who brings what"]!, 1),
  status: "success",
  generateTitle: true
})

interface Recorded {
  readonly title: string
  readonly daysAgo: number
  readonly minutes: number
}

const record = (recorded: readonly Recorded[], now: number): readonly StoredMeeting[] =>
  recorded.map(({ title, daysAgo, minutes }) => {
    // Goes back whole days of 24 hours, then sets the clock to 9:30 in the time zone of the
    // process. Two meetings of the same day therefore start at the same moment.
    const start = new Date(now - daysAgo * DAY_MS).setHours(9, 30, 0, 0)
    const startedAt = new Date(start).toISOString()
    const endedAt = new Date(start + minutes * MINUTE_MS).toISOString()
    // Takes the guest's own answer out of what is stored, and turns a missing address into null.
    // The morning rounds share their title as recurringEventId, which ties them together as a
    // series.
    const {
      selfResponseStatus: _answer,
      selfEmail = null,
      ...event
    } = anEvent({
      calendarEventId: `${title} ${startedAt}`,
      recurringEventId: title === "Morning round" ? title : null,
      title,
      startTime: startedAt,
      endTime: endedAt
    })
    // One id for both the meeting and its finish, which have to agree. It is new with each call,
    // so callers must store the result to find a meeting again.
    const id = randomUUID()
    return {
      id,
      startedAt,
      calendarEvent: { ...event, selfEmail },
      hasTrainingConsent: false,
      finish: {
        id,
        title,
        startedAt,
        endedAt,
        transcript: talk(talks[title]!, minutes),
        status: "success",
        generateTitle: false
      }
    }
  })

function talk(sentences: readonly string[], minutes: number): MeetingFinish["transcript"] {
  // Twelve minutes are 720 seconds and give 102 segments, the last of which starts at second 707.
  // The single minute of hearCall gives 8.
  const count = Math.floor((minutes * 60) / SECONDS_PER_SENTENCE)
  // Sentences repeat from the start when they run out: with five of them, segment 5 has the first
  // again. Speakers go audio_in, speaker_1, speaker_0, audio_in, speaker_0, speaker_1 and then
  // repeat, so the same sentence comes from changing voices.
  return Array.from({ length: count }, (_, segmentIndex) => ({
    segmentIndex,
    startTime: segmentIndex * SECONDS_PER_SENTENCE,
    speakerKey: segmentIndex % 3 === 0 ? "audio_in" : `speaker_${segmentIndex % 2}`,
    text: sentences[segmentIndex % sentences.length]!
  }))
}
