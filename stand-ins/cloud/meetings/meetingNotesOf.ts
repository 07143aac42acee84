/*
 * Turns the stored meetings of one account into the lists, groups and details that people read,
 * and carries out their changes. No timer runs: whether a bot is joining, a call is over or a
 * summary is ready is worked out from the clock when somebody asks. A bot's call gets its words
 * and its end from endCalls, which getMeeting and listMeetings run first. Changes go to the
 * meetings store, and toSummary and toDetails shape what it holds for the answer.
 */
import { randomUUID } from "node:crypto"
import type {
  MeetingDetails,
  MeetingStatus,
  MeetingSummary
} from "#shared/records/meetings/meetingDetails.ts"
import { findMeetingProvider } from "#shared/records/meetings/meetingProviders.ts"
import type {
  CalendarEventGroup,
  RecordedMeetingHandlers
} from "#shared/service/recordedMeetings.ts"
import type { Account } from "../people/Account.ts"
import { hearCall, meetingsFromElsewhere } from "./exampleMeetings.ts"
import type { Meetings, StoredMeeting } from "./Meetings.ts"
import { summarize } from "./summarize.ts"

const SUMMARY_MS = 5000
const JOINING_MS = 4000
const CALL_MS = 60_000
const PAGE_LENGTH = 50
const SHOWN_PARTICIPANTS = 3
/** A sentence is as long as that where nobody has measured it. */
const SENTENCE_SECONDS = 5

/** Recorded meetings, as people read them afterwards. */
export function meetingNotesOf(
  account: Account,
  meetings: Meetings,
  now: () => number
): Omit<RecordedMeetingHandlers, "getMeetingChat"> {
  const find = (id: string): StoredMeeting => meetings.find(id)
  /** Calls with a bot are short here. */
  const endCalls = (): void => {
    for (const meeting of meetings.all) {
      const endsAt = Date.parse(meeting.startedAt) + CALL_MS
      // The check of finish keeps a second read from ending the same call again.
      if (!meeting.isRecordedByBot || meeting.finish || now() < endsAt) continue
      // The end is the start plus a minute and not the moment of reading, so a call first looked
      // at an hour later still lasted a minute.
      meetings.finish(hearCall(meeting, new Date(endsAt).toISOString()))
    }
  }
  // Compares the times as text, which follows the clock as long as startedAt is written in one ISO
  // form.
  const latestFirst = (): readonly StoredMeeting[] =>
    meetings.all.toSorted((one, other) => other.startedAt.localeCompare(one.startedAt))
  // The five seconds count from the end of the call, until makeSummary or setMeetingCategory
  // starts them anew with summarySince.
  const isSummaryMade = ({ finish, summarySince }: StoredMeeting): boolean =>
    finish !== null && now() - (summarySince ?? Date.parse(finish.endedAt)) >= SUMMARY_MS

  const isJoining = ({ startedAt }: StoredMeeting): boolean =>
    now() - Date.parse(startedAt) < JOINING_MS

  function toSummary(meeting: StoredMeeting): MeetingSummary {
    const { id, startedAt, calendarEvent, finish, userTitle = null, category = null } = meeting
    // Worked out once, so that summaryStatus and postProcessingStep agree even if the time runs
    // out in between.
    const isMade = isSummaryMade(meeting)
    return {
      id,
      url: calendarEvent?.meetingUrl ?? null,
      userTitle,
      calendarEventTitle: calendarEvent?.title ?? null,
      generatedTitle: finish?.title ?? null,
      status: meeting.isRecordedByBot && isJoining(meeting) ? "joining" : findStatus(meeting),
      type: meeting.isRecordedByBot ? "bot" : "audio-in-out",
      provider: findMeetingProvider(calendarEvent?.meetingUrl ?? null),
      scheduledAt: calendarEvent ? new Date(calendarEvent.startTime) : null,
      startedAt: new Date(startedAt),
      endedAt: finish ? new Date(finish.endedAt) : null,
      summaryStatus: finish && (isMade ? "completed" : "pending"),
      postProcessingStep: finish && !isMade ? "summarizing" : null,
      category
    }
  }

  function toDetails(meeting: StoredMeeting): MeetingDetails {
    const { finish, calendarEvent, speakerNames = {} } = meeting
    // A sentence lasts until the next one begins: starts of 0, 4 and 9 give ends of 4, 9 and, for
    // the last, 14. Null means that the meeting has no finish yet, while an empty list means that
    // nothing was said.
    const transcript =
      finish?.transcript.map(({ speakerKey, text, startTime }, index) => ({
        speakerId: speakerKey,
        speakerName: speakerNames[speakerKey] ?? null,
        content: text,
        startTime,
        endTime: finish.transcript[index + 1]?.startTime ?? startTime + SENTENCE_SECONDS
      })) ?? null
    // Stands in until the summary is ready, so the earlier one disappears while a new one is made.
    const noSummary = { summary: null, summaryCitations: [] }
    return {
      ...toSummary(meeting),
      calendarEvent,
      durationSeconds: finish
        ? (Date.parse(finish.endedAt) - Date.parse(finish.startedAt)) / 1000
        : null,
      transcript,
      speakerNames,
      ...(transcript && isSummaryMade(meeting) ? summarize(transcript) : noSummary),
      isTranscriptPossiblyIncomplete: finish?.status === "rate_limited",
      note: null
    }
  }

  // Recordings of a repeated event share the id of its series. A Map keeps the order of insertion,
  // so groups are sorted by their latest recording, and the list of a group begins with it, as
  // toGroup expects.
  const groups = (): ReadonlyMap<string, readonly StoredMeeting[]> =>
    Map.groupBy(
      latestFirst().filter(({ calendarEvent }) => calendarEvent),
      ({ calendarEvent }) => calendarEvent!.recurringEventId ?? calendarEvent!.calendarEventId
    )

  function toGroup(id: string, recordings: readonly StoredMeeting[]): CalendarEventGroup {
    const [latest] = recordings
    const { participants, recurringEventId } = latest!.calendarEvent!
    return {
      id,
      latestMeeting: toSummary(latest!),
      recordingCount: recordings.length,
      isRecurring: recurringEventId !== null,
      participants: participants
        .slice(0, SHOWN_PARTICIPANTS)
        .map(({ firstName, profilePicUrl }) => ({ name: firstName, profilePicUrl })),
      additionalParticipantCount: Math.max(0, participants.length - SHOWN_PARTICIPANTS)
    }
  }

  return {
    getMeeting(id) {
      endCalls()
      return toDetails(find(id))
    },
    privateContext: (id) => meetings.placeOf(id),
    listMeetings({ cursor, groupId }) {
      endCalls()
      const all = groupId === undefined ? latestFirst() : (groups().get(groupId) ?? [])
      return toPage(all.map(toSummary), cursor)
    },
    listCalendarEventGroups: (cursor) =>
      toPage(
        [...groups()].map(([id, recordings]) => toGroup(id, recordings)),
        cursor
      ),
    hasCalendarEventGroups: () => groups().size > 0,
    getRecordedMeetingsForCalendarEvents(calendarEventIds) {
      const wanted = new Set(calendarEventIds)
      const found = latestFirst().flatMap(({ id, calendarEvent }) =>
        calendarEvent && wanted.has(calendarEvent.calendarEventId)
          ? [[calendarEvent.calendarEventId, { id }] as const]
          : []
      )
      return { recordedMeetingByCalendarEventId: Object.fromEntries(found) }
    },
    importGranolaMeetings() {
      // The mark is kept in the account's own data, so asking a second time adds nothing and
      // answers 0.
      if (account.own.read("has imported meetings", false)) return 0
      account.own.write("has imported meetings", true)
      const imported = meetingsFromElsewhere(now())
      for (const meeting of imported) meetings.add(meeting)
      return imported.length
    },
    sendMeetingBot(meetingLink) {
      const id = randomUUID()
      const startedAt = new Date(now()).toISOString()
      const { person } = account
      // The call gets an event made for it, because toSummary reads the link and the scheduled
      // time from there. Under the meeting's own id and without a series, it starts as a group of
      // one.
      meetings.add({
        id,
        startedAt,
        calendarEvent: {
          calendarEventId: id,
          recurringEventId: null,
          provider: "none",
          title: null,
          description: null,
          location: null,
          startTime: startedAt,
          endTime: null,
          meetingUrl: meetingLink,
          selfEmail: person.email,
          participants: []
        },
        hasTrainingConsent: false,
        isRecordedByBot: true,
        finish: null
      })
      return { id }
    },
    renameMeeting: (id, title) => meetings.change(id, { userTitle: title.trim() || null }),
    deleteMeeting(id) {
      // Throws for an id that is gone, so deleting a meeting twice fails instead of passing
      // unnoticed.
      find(id)
      meetings.remove(id)
    },
    setMeetingCategory({ id, category }) {
      // Starts the summary anew, so a finished meeting answers "pending" here, and one that still
      // goes on answers null.
      meetings.change(id, { category, summarySince: now() })
      return { summaryStatus: toSummary(find(id)).summaryStatus }
    },
    makeSummary(id) {
      const meeting = find(id)
      // A refused request leaves summarySince as it is, so asking again and again doesn't put off
      // the end.
      if (!isSummaryMade(meeting)) return { status: "already_running" }
      meetings.change(id, { summarySince: now() })
      return { status: "started" }
    },
    setCalendarEvent: (id, calendarEvent) => meetings.change(id, { calendarEvent }),
    renameSpeaker({ id, speakerKey, name }) {
      // Takes the old name out first. An empty name then leaves the speaker without one, which
      // toDetails gives as null.
      const { [speakerKey]: _before, ...others } = find(id).speakerNames ?? {}
      meetings.change(id, { speakerNames: name ? { ...others, [speakerKey]: name } : others })
    }
  }
}

const statuses = {
  success: "completed",
  error: "error",
  rate_limited: "rate_limited",
  max_duration_reached: "max_duration_reached"
} as const satisfies Record<string, MeetingStatus>

const findStatus = ({ finish }: StoredMeeting): MeetingStatus =>
  finish ? statuses[finish.status] : "recording"

function toPage<Item>(
  items: readonly Item[],
  cursor = "0"
): { items: Item[]; nextCursor?: string } {
  const start = Number(cursor)
  // The cursor is the offset of the next page, as text: 120 items give pages from 0, 50 and 100,
  // with the cursors "50", "100" and none. Exactly 50 items give no cursor, so no empty page
  // follows.
  const end = start + PAGE_LENGTH
  const page = items.slice(start, end)
  return end < items.length ? { items: page, nextCursor: String(end) } : { items: page }
}
