/*
 * Runs the meeting handlers against an in-memory database and a clock that the tests move by hand.
 * openNotes sets the clock to a fixed day and hands out handlers for the first example person.
 * States such as a running summary or a joining bot are worked out from the time, so moving now is
 * enough to reach the next one.
 */
import { expect, it } from "vitest"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { meetingNotesOf } from "./meetingNotesOf.ts"
import { Meetings } from "./Meetings.ts"

let now = 0

function openNotes() {
  const data = CloudData.open(":memory:")
  const [nora] = firstPeople
  const account = new Account(nora.id, new People(data), data)
  now = new Date(2027, 0, 20).getTime()
  return meetingNotesOf(account, new Meetings(account, () => now), () => now)
}

it("keeps what was said, sums it up anew when asked, and forgets what is deleted", () => {
  const notes = openNotes()
  const [latest] = notes.listMeetings({}).items
  const { id } = latest!
  expect(notes.getMeeting(id).summary).toContain("](citation:0)")

  notes.renameSpeaker({ id, speakerKey: "audio_in", name: "Nora" })
  expect(notes.makeSummary(id)).toEqual({ status: "started" })
  // The clock has stood still since the call before, so the summary still counts as being made.
  expect(notes.makeSummary(id)).toEqual({ status: "already_running" })
  const { summary, transcript, postProcessingStep } = notes.getMeeting(id)
  expect([summary, postProcessingStep]).toEqual([null, "summarizing"])
  expect(transcript![0]!.speakerName).toBe("Nora")
  now += 60_000
  expect(notes.getMeeting(id).summaryStatus).toBe("completed")

  const groups = notes.listCalendarEventGroups(undefined).items
  expect(groups.map(({ recordingCount }) => recordingCount)).toEqual([3, 1, 1])
  notes.deleteMeeting(id)
  expect(() => notes.getMeeting(id)).toThrow("There is none")
})

it("sends a bot into a call, which comes back with its words", () => {
  const notes = openNotes()
  const { id } = notes.sendMeetingBot("https://meet.google.com/abc-defg-hij")
  // The steps add up to 0, 10 and 70 seconds after sending, which lie around the 4 seconds of
  // joining and the 60 seconds of the call.
  const statuses = [0, 10_000, 60_000].map((passedMs) => {
    now += passedMs
    return notes.getMeeting(id).status
  })
  expect(statuses).toEqual(["joining", "recording", "completed"])
  expect(notes.getMeeting(id).transcript?.length).toBeGreaterThan(0)
})
