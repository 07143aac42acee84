/*
 * Answers what the app asks about meetings, their recordings and the calendar. A recording goes
 * through three handlers: upload addresses are made while the meeting is unfinished, the sound is
 * stored under the person's id, and finishing the meeting reads it back to complete the
 * transcript. Stored sound is read by way of `findPlace`, which refuses addresses outside the
 * person's own folder.
 */
import { TRPCError } from "@trpc/server"
import { parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import type { MeetingNotesHandlers } from "#shared/service/meetingNotes.ts"
import type { Chats } from "../chats/Chats.ts"
import { storagePath, type StoredFiles } from "../files/StoredFiles.ts"
import type { CalendarOfDay } from "../meetings/calendar.ts"
import { hearMissedWords } from "../meetings/hearMissedWords.ts"
import { meetingNotesOf } from "../meetings/meetingNotesOf.ts"
import { Meetings } from "../meetings/Meetings.ts"
import { transcribeClip } from "../meetings/transcribeClip.ts"
import type { Account } from "../people/Account.ts"

/**
 * Whole words only: “bye” and “goodbye” match, “bystander” does not. Without the `g` flag, `test`
 * keeps no position between calls, so sharing the pattern is fine.
 */
const goodbyes = /\b(good)?bye\b|\bsee you\b|\btake care\b|\bhave a (good|nice|great)\b/i

export function meetingNotes(
  account: Account,
  files: StoredFiles,
  calendar: CalendarOfDay,
  chats: Chats,
  now: () => number
): MeetingNotesHandlers {
  const meetings = new Meetings(account, now)
  return {
    ...meetingNotesOf(account, meetings, now),
    getMeetingChat(id) {
      const chatId = chats.findAbout(id)
      // The meeting is looked up only when there is no chat yet; then it must be finished.
      return { chatId, canOpen: chatId !== null || meetings.find(id).finish !== null }
    },
    startMeeting(start) {
      meetings.start(start)
      return {
        id: start.id,
        userId: account.person.id,
        organizationId: account.organization.id,
        workspaceId: account.workspace.id
      }
    },
    finishMeeting(finish) {
      const transcript = hearMissedWords(
        finish,
        (url) => files.get(findPlace(url, account.person.id))?.bytes
      )
      const { id, hasTrainingConsent } = meetings.finish({ ...finish, transcript })
      return {
        id,
        hasRecordingTrainingConsent: hasTrainingConsent,
        isRecordingTrainingSharingAllowed: true
      }
    },
    setMeetingRecordingConsent({ meetingId, hasConsent }) {
      meetings.setConsent(meetingId, hasConsent)
      return { hasRecordingTrainingConsent: hasConsent }
    },
    createRecordingArtifactUploadUrlsForMeeting({ meetingId, artifacts }) {
      // Called only to refuse a meeting that can't take recordings any more; nothing is created
      // before it.
      meetings.findUnfinished(meetingId)
      const attachments = artifacts.map(({ channel, sizeBytes }) => ({
        name: `${meetingId}-${channel}.ogg`,
        type: "audio",
        mimeType: "audio/ogg",
        size: sizeBytes
      }))
      const places = files.createUploads(account.person.id, attachments)
      // Pairs places with artifacts by index, so `createUploads` has to keep the order it was
      // given.
      return places.map(({ uploadUrl, headers, storageUrl }, index) => ({
        artifactId: storageUrl.split("/").at(-1)!,
        channel: artifacts[index]!.channel,
        uploadUrl,
        headers,
        storageUrl
      }))
    },
    classifyClosingWords: (transcript) => goodbyes.test(transcript),
    listCalendarEvents({ startDate, endDate }) {
      const [from, to] = [Date.parse(startDate), Date.parse(endDate)]
      // Whole days are fetched, then cut to the span. For 10:00 to 12:00, an event from 9:30 to
      // 10:30 stays, one from 8:00 to 9:00 goes, and one that starts at 12:00 stays. An event
      // without a readable end counts as ending when it starts.
      return listDays(from, to)
        .flatMap(calendar)
        .filter(({ startTime, endTime }) => {
          const start = parseEventTime(startTime)
          // Also what has begun before, and still goes on then.
          return start !== null && (parseEventTime(endTime) ?? start) >= from && start <= to
        })
    },
    transcribeAudio({ audioUrl }) {
      const clip = files.get(findPlace(audioUrl, account.person.id))
      if (!clip) throw new TRPCError({ code: "NOT_FOUND" })
      const transcript = transcribeClip(clip.bytes)
      if (transcript === null) throw new TRPCError({ code: "BAD_REQUEST" })
      return { transcript, segments: [] }
    }
  }
}

/** People have only their own sound written down. */
function findPlace(audioUrl: string, ownerId: string): string {
  const place = new URL(audioUrl).pathname.slice(storagePath.length)
  // The closing slash matters: without it, the owner “u1” would also reach the folder of “u12”.
  if (!place.startsWith(`/${ownerId}/`)) throw new TRPCError({ code: "NOT_FOUND" })
  return place
}

/** The midnights of all days that the span touches. */
function listDays(from: number, to: number): readonly Date[] {
  const days: Date[] = []
  const day = new Date(new Date(from).setHours(0, 0, 0, 0))
  // `day` moves on in place, so each entry has to be a copy. `setDate` counts calendar days, which
  // keeps to midnight when the clocks change. Monday 15:00 to Wednesday 9:00 gives three days.
  for (; day.getTime() <= to; day.setDate(day.getDate() + 1)) days.push(new Date(day))
  return days
}
