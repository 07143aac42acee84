/*
 * Answers the procedures of a single meeting's page from one meeting held in memory. Reads return
 * that meeting as it stands. Changes pass through `change`, whose fields are merged into it, so
 * the next read shows them.
 */
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { aMeeting } from "./answerMeetings.ts"
import { aTranscript } from "./aTranscript.ts"

/** What becomes of the meeting by a procedure. What it throws is refused. */
type ChangeMeeting = (
  procedure: string
) => Partial<MeetingDetails> | Promise<Partial<MeetingDetails>>

/** A service with one meeting, "spring". What `read` throws is refused. Gives the calls, in their order. */
export function answerMeeting(
  first: Partial<MeetingDetails>,
  change: ChangeMeeting = () => ({}),
  read: () => void = () => {}
): readonly string[] {
  // The half hour in `durationSeconds` agrees with the start and end that `aMeeting` gives. Fields
  // in `first` win over all of these.
  let meeting: MeetingDetails = {
    ...aMeeting(),
    calendarEvent: null,
    durationSeconds: 1800,
    transcript: [...aTranscript(4)],
    speakerNames: {},
    summary: "Texts by **Wednesday**.",
    summaryCitations: [],
    isTranscriptPossiblyIncomplete: false,
    note: null,
    ...first
  }
  // The reply and the change are separate: `result` is only what the caller hears, and the meeting
  // changes only by what `change` returns. With the default `change`, a rename is answered but the
  // title stays.
  const answer =
    (procedure: string, result: object = {}) =>
    async () => {
      const changed = await change(procedure)
      // Merges after the wait, into the meeting as it is by then, so changes that overlap keep
      // each other's fields. If `change` throws, this isn't reached and the meeting stays as it
      // was.
      meeting = { ...meeting, ...changed }
      return result
    }
  return answerService({
    "user.session": () => aSession(),
    "chat.enabledFeatures": () => [],
    "meetingNotes.getMeeting": () => {
      // Runs first, so that a throw here takes the place of the meeting.
      read()
      return meeting
    },
    "meetingNotes.getMeetingChat": () => ({ chatId: null, canOpen: false }),
    "meetingNotes.renameMeeting": answer("rename"),
    "meetingNotes.retryMeetingSummary": answer("retry", { status: "started" }),
    "meetingNotes.setMeetingCategory": answer("category", { summaryStatus: "pending" }),
    "meetingNotes.detachCalendarEvent": answer("detach"),
    "meetingNotes.attachCalendarEvent": answer("attach")
  })
}
