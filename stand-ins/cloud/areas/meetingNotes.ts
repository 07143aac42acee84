import { parseEventTime } from "#shared/records/meetings/calendarEventRules.ts"
import type { MeetingNotesHandlers } from "#shared/service/meetingNotes.ts"
import type { StoredFiles } from "../files/StoredFiles.ts"
import type { CalendarOfDay } from "../meetings/calendar.ts"
import { meetingNotesOf } from "../meetings/meetingNotesOf.ts"
import { Meetings } from "../meetings/Meetings.ts"
import type { Account } from "../people/Account.ts"

const goodbyes = /\b(good)?bye\b|\bsee you\b|\btake care\b|\bhave a (good|nice|great)\b/i

export function meetingNotes(
  account: Account,
  files: StoredFiles,
  calendar: CalendarOfDay,
  now: () => number
): MeetingNotesHandlers {
  const meetings = new Meetings(account, now)
  return {
    ...meetingNotesOf(account, meetings, now),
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
      const { id, hasTrainingConsent } = meetings.finish(finish)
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
      const attachments = artifacts.map(({ channel, sizeBytes }) => ({
        name: `${meetingId}-${channel}.ogg`,
        type: "audio",
        mimeType: "audio/ogg",
        size: sizeBytes
      }))
      const places = files.createUploads(account.person.id, attachments)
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
      return listDays(from, to)
        .flatMap(calendar)
        .filter(({ startTime }) => {
          const start = parseEventTime(startTime)
          return start !== null && start >= from && start <= to
        })
    },
    transcribeAudio: () => ({ transcript: "Nobody listens here.", segments: [] })
  }
}

/** The midnights of all days that the span touches. */
function listDays(from: number, to: number): readonly Date[] {
  const days: Date[] = []
  const day = new Date(new Date(from).setHours(0, 0, 0, 0))
  for (; day.getTime() <= to; day.setDate(day.getDate() + 1)) days.push(new Date(day))
  return days
}
