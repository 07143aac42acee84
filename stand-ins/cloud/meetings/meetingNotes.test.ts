import { expect, it } from "vitest"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { meetingNotesOf } from "./meetingNotesOf.ts"
import { Meetings } from "./Meetings.ts"

it("keeps what was said, sums it up anew when asked, and forgets what is deleted", () => {
  const data = CloudData.open(":memory:")
  const [nora] = firstPeople
  const account = new Account(nora.id, new People(data), data)
  let now = new Date(2027, 0, 20).getTime()
  const notes = meetingNotesOf(account, new Meetings(account, () => now), () => now)
  const [latest] = notes.listMeetings({}).items
  const { id } = latest!
  expect(notes.getMeeting(id).summary).toContain("](citation:0)")

  notes.renameSpeaker({ id, speakerKey: "audio_in", name: "Nora" })
  expect(notes.makeSummary(id)).toEqual({ status: "started" })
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
