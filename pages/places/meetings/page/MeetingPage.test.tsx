/*
 * Plays whole visits to the meeting "spring" in a browser page, with the service's answers
 * supplied by answerMeeting. The answers are set up before the page is mounted, because mounting
 * is what starts the reading. Later answers hang on a flag, a promise or the procedure's name, so
 * a test can change what the service says in the middle of a visit. The recorded calls are read
 * after the clicks to show what was not asked for.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"
import { answerMeeting } from "../examples/answerMeeting.ts"
import { anAppointment } from "../examples/answerMeetings.ts"
import { ExampleMeetings } from "../examples/ExampleMeetings.tsx"
import { MeetingNotesPage } from "../MeetingNotesPage.tsx"

// The tab a meeting opens on is remembered in local storage, so without clearing it one test would
// decide where the next begins.
beforeEach(() => {
  localStorage.clear()
  return page.viewport(1000, 800)
})

/**
 * Hands on the very array answerMeeting returned, not a copy, since the tests read it after later
 * clicks.
 */
async function open(...service: Parameters<typeof answerMeeting>): Promise<readonly string[]> {
  const asked = answerMeeting(...service)
  await mount(
    <ExampleMeetings>
      <MeetingNotesPage meetingId="spring" />
    </ExampleMeetings>
  )
  return asked
}

it("writes a summary that has failed, and says when even that can’t begin", async () => {
  // Read anew at each call, so the same button first fails and then succeeds.
  let isDown = true
  const failed = { summary: null, summaryStatus: "failed" } as const
  await open(failed, () => {
    if (isDown) throw new Error("No room for it")
    return { summary: "The pump is mended.", summaryStatus: "completed" }
  })
  const retry = page.getByRole("button", { name: "Write the summary" })
  await retry.click()
  await expect.element(page.getByText("The summary couldn’t be started. Try again.")).toBeVisible()
  isDown = false
  await retry.click()
  await expect.element(page.getByText("The pump is mended.")).toBeVisible()
})

it("asks before another kind of meeting replaces the summary, which stays until then", async () => {
  const asked = await open({}, () => ({ category: "team", summaryStatus: "pending" }))
  await chooseTeam("Cancel")
  // Cancelling must leave the service unasked, so this comes before the second round, which does
  // send the change.
  expect(asked.join()).not.toContain("setMeetingCategory")
  await chooseTeam("Change it")
  await expect
    .element(page.getByText("Another summary is being written. This one stays until then."))
    .toBeVisible()
  await expect.element(page.getByText("Wednesday")).toBeVisible()
})

it("keeps a new name while the service takes its time, and is asked for the summary", async () => {
  // Left open on purpose: as long as it isn't resolved, the rename counts as a running mutation.
  const renamed = Promise.withResolvers<{ userTitle: string }>()
  await open({ summary: null, summaryStatus: "pending" }, () => renamed.promise)
  await page.getByRole("button", { name: /^What else can be done/ }).click()
  await page.getByRole("menuitem", { name: "Rename" }).click()
  await page.getByRole("textbox", { name: "Name" }).fill("Boilers")
  await page.getByRole("button", { name: "Rename" }).click()
  const title = page.getByRole("heading", { name: "Boilers" })
  await expect.element(title).toBeVisible()
  // So long that the next question for the summary would be answered.
  await new Promise((resolve) => setTimeout(resolve, 2500))
  // Looks once, without waiting. A pending summary is asked for every 2000 ms, so within 2500 ms
  // an answer with the old name would have replaced "Boilers" if the running rename didn't hold
  // the reading back.
  expect(title.query()).not.toBeNull()
  renamed.resolve({ userTitle: "Boilers" })
  await expect.element(page.getByText("The meeting has its new name.")).toBeVisible()
})

it("takes a wrong event off a meeting, and brings it back", async () => {
  const { selfResponseStatus: _answer, selfEmail = null, ...event } = anAppointment(-30)
  const calendarEvent = { ...event, selfEmail }
  // Only "attach" answers with the event; the other change, taking it off, answers with null.
  await open({ calendarEvent }, (procedure) => ({
    calendarEvent: procedure === "attach" ? calendarEvent : null
  }))
  const tab = page.getByRole("tab", { name: "Event" })
  await tab.click()
  await page.getByRole("button", { name: "Not this event" }).click()
  await expect.element(tab).not.toBeInTheDocument()
  await page.getByRole("button", { name: "Undo" }).click()
  await tab.click()
  await expect.element(page.getByRole("heading", { name: "Morning round" })).toBeVisible()
})

it("opens the chat about a meeting as soon as the service has heard of it", async () => {
  const main = aMainProcess()
  let isKnown = false
  const asked = answerMeeting(
    { status: "recording", summary: null, summaryStatus: null, transcript: null, endedAt: null },
    undefined,
    () => {
      if (!isKnown) throw { error: { code: -1, message: "Gone", data: { code: "NOT_FOUND" } } }
    }
  )
  await mount(
    <ExampleMeetings main={main}>
      <MeetingNotesPage meetingId="spring" />
    </ExampleMeetings>
  )
  const told = { _tag: "StateChanged", title: null, calendarEventTitle: null }
  main.tell("recording.events", { ...told, meetingId: "spring", state: "recording" })
  const chat = page.getByRole("complementary", { name: "Ask about it" })
  await expect.element(chat).toBeVisible()
  // The chat's frame is there already, but its content must wait until the service knows the
  // meeting.
  expect(asked.join()).not.toContain("getMeetingChat")
  isKnown = true
  // The meeting is asked for again every two seconds while it is recorded here and unknown, so the
  // wait has to outlast several rounds.
  await expect.element(chat.getByRole("textbox"), { timeout: 10_000 }).toBeVisible()
})

/**
 * Picking the kind only opens a question; the button named by the answer settles it.
 */
async function chooseTeam(answer: string): Promise<void> {
  await page.getByRole("combobox", { name: "Kind of meeting" }).click()
  await page.getByRole("option", { name: "Team" }).click()
  await page.getByRole("button", { name: answer }).click()
}
