/*
 * Drives the whole meetings page in a real browser, against a pretended service and a pretended
 * main process. Each test opens the page with the answers it wants, acts by role and name as a
 * user would, and then checks what is shown, where the page led or what was asked. Some tests keep
 * hold of the objects they passed in and change them later, which stands for the service learning
 * something new. Checks that wait and checks that look just once are both used, and the difference
 * matters.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"
import { aMeeting, anAppointment, answerMeetings, aSaveState } from "../examples/answerMeetings.ts"
import { ExampleMeetings } from "../examples/ExampleMeetings.tsx"
import { MeetingNotesPage } from "../MeetingNotesPage.tsx"

/** Opens the list. Gives what was asked of the service and of the recorder, and where the page leads. */
async function open(
  service: Parameters<typeof answerMeetings>[0],
  saveStates: readonly MeetingSaveState[] = []
) {
  const moves: string[] = []
  const main = aMainProcess()
  // Set up before mounting, so that the first reads of the page already meet these answers.
  const asked = answerMeetings(service)
  await mount(
    <ExampleMeetings main={main} saveStates={saveStates} onMove={(href) => void moves.push(href)}>
      <MeetingNotesPage />
    </ExampleMeetings>
  )
  return { moves, asked, main }
}

/**
 * Exact, because one name may be part of another: “Round 2” would otherwise also find “Round 29”.
 */
const row = (name: string) => page.getByRole("link", { name, exact: true })
const more = (name: string) =>
  page.getByRole("button", { name: `What else can be done with “${name}”` })

/**
 * Delete is pressed twice, first in the menu and then as a button that confirms. The differing
 * roles keep the two apart.
 */
async function remove(name: string) {
  await more(name).click()
  await page.getByRole("menuitem", { name: "Delete" }).click()
  await page.getByRole("button", { name: "Delete" }).click()
}

const isAbout = (id: string, input: unknown): boolean => (input as { id: string }).id === id

/**
 * Serves as a read and as a change alike, and rejects whatever it is asked.
 */
const away = async (): Promise<void> => {
  throw new Error("away")
}

/**
 * Goes by the keys alone: the first Enter opens the menu, the second takes the item that has the
 * focus. Waiting for the focus in the name field matters, since the menu must be done before the
 * text is filled in.
 */
async function rename(from: string, to: string) {
  more(from).element().focus()
  await userEvent.keyboard("{Enter}{Enter}")
  await expect.element(page.getByRole("textbox", { name: "Name" })).toHaveFocus()
  await userEvent.fill(page.getByRole("textbox", { name: "Name" }), to)
  await userEvent.keyboard("{Enter}")
}

it("shows a new name at once, and takes back only the one that is refused", async () => {
  const refusal = Promise.withResolvers<void>()
  await open({
    meetings: [aMeeting(), aMeeting({ id: "rinds", calendarEventTitle: "Washed rinds" })],
    // Holds back the answer for the first meeting until the test rejects it, while the change to
    // the other goes through at once.
    onChange: (_procedure, input) => (isAbout("spring", input) ? refusal.promise : undefined)
  })
  await expect.element(row("The spring catalogue")).toBeVisible()
  await rename("The spring catalogue", "Printer")
  await expect.element(row("Printer")).toBeVisible()
  await rename("Washed rinds", "Cheese by cheese")
  await expect.element(row("Cheese by cheese")).toBeVisible()
  // Refused only after the second rename is on the page. Putting back a copy of the whole list
  // from before the first rename would lose “Cheese by cheese” here.
  refusal.reject(new Error("no"))
  await expect.element(page.getByText("The change couldn’t be saved.")).toBeVisible()
  await expect.element(row("The spring catalogue")).toBeVisible()
  await expect.element(row("Cheese by cheese")).toBeVisible()
})

it("saves and deletes what only this computer has, though the service is away", async () => {
  // Both reads and changes of the service fail, so whatever succeeds below has gone through the
  // recorder.
  const { main, moves } = await open({ read: away, onChange: away }, [
    aSaveState(),
    aSaveState({ meetingId: "printer", title: "Printer" })
  ])
  await page.getByRole("button", { name: "Try again to save “Printer”" }).click()
  await row("Printer").click()
  expect(moves).toEqual(["/work/meetings/printer?tab=transcript"])
  await rename("Harbour market", "Stalls")
  await remove("Harbour market")
  // Polled, as the requests arrive some time after the clicks. The comparison also fixes their
  // order and allows no further request.
  await expect
    .poll(() => main.asked)
    .toEqual([
      ["recording.retrySave", { meetingId: "printer" }],
      ["recording.setTitle", { meetingId: "harbour", title: "Stalls" }],
      ["recording.discard", { meetingId: "harbour" }]
    ])
})

it("takes a deleted meeting out, and leaves one that the service keeps", async () => {
  const { main } = await open({
    meetings: [aMeeting(), aMeeting({ id: "rinds", calendarEventTitle: "Washed rinds" })],
    // Throws for one id alone, so a single page shows both a refused deletion and one that
    // succeeds.
    onChange(_procedure, input) {
      if (isAbout("rinds", input)) throw new Error("no")
    }
  })
  await remove("Washed rinds")
  await expect.element(page.getByText("The meeting couldn’t be deleted.")).toBeVisible()
  await remove("The spring catalogue")
  await expect.element(row("The spring catalogue")).not.toBeInTheDocument()
  await expect.element(row("Washed rinds")).toBeVisible()
  // The recorder is told to discard only what the service let go. The refused meeting must not
  // appear here, or its local recording would be lost while the list still shows it.
  expect(main.asked).toEqual([["recording.discard", { meetingId: "spring" }]])
  // Who works by the keys goes on from there.
  await expect.poll(() => document.activeElement).not.toBe(document.body)
})

it("lists a meeting of which this service doesn’t say how it stands", async () => {
  // Takes the status out altogether instead of setting it to null, hence the cast below. The row
  // must still be drawn, and falls back to “Planned”.
  const { status: _status, ...meeting } = aMeeting({ summaryStatus: null })
  await open({ meetings: [meeting as MeetingSummary] })
  await expect.element(row("The spring catalogue")).toBeVisible()
  await expect.element(page.getByText("Planned")).toBeVisible()
})

it("says of an event that it was recorded, once the recording has ended", async () => {
  // Stays in the test's hands after it is passed to the service. An entry added later is seen only
  // when the page asks again.
  const recorded: Record<string, { id: string }> = {}
  const event = anAppointment(0)
  const { main } = await open({ events: [event], recorded })
  const record = page.getByRole("button", { name: "Record “Morning round”" })
  await expect.element(record).toBeVisible()
  const told = { _tag: "StateChanged", meetingId: "a", title: null, calendarEventTitle: null }
  main.tell("recording.events", { ...told, state: "recording" })
  await expect.element(record).not.toBeInTheDocument()
  // Entered before the end is told, so that a read which follows the end finds it.
  recorded[event.calendarEventId] = { id: "a" }
  main.tell("recording.events", { ...told, state: "stopping" })
  await expect.element(page.getByText("Recorded", { exact: true })).toBeVisible()
  // Looked at again, because the end of a recording could bring the button back for an event that
  // already has one.
  await expect.element(record).not.toBeInTheDocument()
})

it("says of an event that it is being recorded, once the service has heard of that", async () => {
  const meetings = [aMeeting()]
  const recorded: Record<string, { id: string }> = {}
  const event = anAppointment(0)
  const { main } = await open({ events: [event], meetings, recorded })
  const record = page.getByRole("button", { name: "Record “Morning round”" })
  await expect.element(record).toBeVisible()
  const told = { _tag: "StateChanged", meetingId: "a", title: null, calendarEventTitle: null }
  main.tell("recording.events", { ...told, state: "recording" })
  await expect.element(record).not.toBeInTheDocument()
  // Looks once, without waiting: the recorder has begun, but the service knows of no meeting yet,
  // so there is no link to open.
  expect(row("Morning round").elements()).toEqual([])
  // The recorder tells nothing after this point. The row can change only if the page asks the
  // service again by itself.
  meetings.push(aMeeting({ id: "a", days: 0, status: "recording" }))
  recorded[event.calendarEventId] = { id: "a" }
  await expect.element(row("Morning round").getByText("Being recorded")).toBeVisible()
})

it("goes on with the list as somebody scrolls, to its end", async () => {
  const meetings = Array.from({ length: 70 }, (_, days) =>
    aMeeting({ id: String(days), days, calendarEventTitle: `Round ${days}` })
  )
  // Seventy meetings in pages of 30 give Round 0 to 29, 30 to 59 and 60 to 69.
  await open({ meetings, pageLength: 30 })
  await expect.element(row("Round 29")).toBeInTheDocument()
  expect(row("Round 30").elements()).toHaveLength(0)
  // Bringing the last row of a page into view has to fetch the next page, which the following turn
  // waits for. After Round 69 nothing is left, so the button goes.
  for (const last of ["Round 29", "Round 59", "Round 69"]) {
    await expect.element(row(last)).toBeInTheDocument()
    row(last).element().scrollIntoView()
  }
  await expect.element(page.getByRole("button", { name: "Show more" })).not.toBeInTheDocument()
})

it("opens a series as a list, and a single recording at once", async () => {
  const latestMeeting = aMeeting()
  const group = {
    latestMeeting,
    isRecurring: true,
    participants: [],
    additionalParticipantCount: 0
  }
  // Two groups that differ in their count: three recordings open a dialog, a single one leads
  // straight to its meeting.
  const { moves } = await open({
    meetings: [latestMeeting],
    groups: [
      { ...group, id: "many", recordingCount: 3 },
      {
        ...group,
        id: "one",
        latestMeeting: aMeeting({ id: "one", calendarEventTitle: "Stocktaking" }),
        recordingCount: 1
      }
    ]
  })
  await page.getByRole("tab", { name: "By series" }).click()
  await row("Stocktaking").click()
  expect(moves.at(-1)).toBe("/work/meetings/one?tab=event")
  // Opened by the keys from a focused row, so that the last check can tell whether Escape gives
  // the focus back to it.
  row("The spring catalogue").element().focus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("dialog").getByText(/^Yesterday/)).toBeVisible()
  await userEvent.keyboard("{Escape}")
  await expect.element(row("The spring catalogue")).toHaveFocus()
})

it("sends a bot only to a call", async () => {
  const { asked } = await open({
    meetings: [],
    recordsHere: false,
    flags: { optimus_prime: true }
  })
  const link = page.getByRole("textbox", { name: "Link of the call" })
  const send = page.getByRole("button", { name: "Send the bot" })
  await userEvent.fill(link, "javascript:alert(1)")
  await send.click()
  await expect.element(page.getByText("This is no link to a call.")).toBeVisible()
  await userEvent.fill(link, "https://meet.google.com/abc-defg-hij")
  await send.click()
  await expect.element(page.getByText("The bot is on its way to your call.")).toBeVisible()
  // Only the second link may have reached the service. The first was turned down on the page, with
  // a message and without a request.
  expect(asked.filter((call) => call.includes("sendMeetingBot"))).toEqual([
    'meetingNotes.sendMeetingBot {"meetingLink":"https://meet.google.com/abc-defg-hij"}'
  ])
})
