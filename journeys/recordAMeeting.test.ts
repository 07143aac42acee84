/*
 * Records meetings with a real display and sound server, and follows the sound from this machine
 * to the cloud. The state of a recording is read from the small recorder window, and the number of
 * entries in the recordings folder tells what has not been handed over yet. Most journeys wait for
 * the recording to begin, act on it, end it, and then watch that folder. Variations take away the
 * service, the sign-in, the helper program or the main process.
 */
import { existsSync, readdirSync } from "node:fs"
import { join } from "node:path"
import { describe, expect } from "vitest"
import { hasDisplayPrograms } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { hasSoundServer } from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import {
  endRecording,
  findSmallPage,
  hasBegun,
  pillText,
  sitAtAMeeting
} from "./fixtures/sitAtAMeeting.ts"

const patience = { timeout: 30_000 }
/**
 * Refuses 00:00 to 00:04 and takes 00:05 or 00:12. At 01:00 it matches no longer, so it has to be
 * polled within the first minute.
 */
const hasFiveSeconds = /00:(?!0[0-4])\d\d/

/** Of meetings whose sound is still on this machine. */
const countSounds = (app: OskaApp): number => {
  // The folder may not exist before the first recording, which counts as none.
  const folder = join(app.userData, "unsaved-meetings/recordings")
  return existsSync(folder) ? readdirSync(folder).length : 0
}

// All journeys in this group are skipped where either the display programs or the sound server are
// lacking.
describe.skipIf(!hasDisplayPrograms || !hasSoundServer)("with a display and sound", () => {
  journey("record a meeting with a key, and have it in the cloud", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    await meeting.pressTheKey()
    // `pillText(app)` gives a function, which the poll calls again until the text fits.
    await expect.poll(pillText(app), patience).toMatch(hasBegun)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(hasFiveSeconds)
    expect(countSounds(app)).toBe(1)
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toContain("Paused")
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(/Recording\n/)
    // What arrived up to here is thrown away. The counts below are taken from the second call,
    // after the end.
    await cloud.arrived()
    await endRecording(app)
    await expect.poll(() => countSounds(app), patience).toBe(0)
    const arrived = (await cloud.arrived()).join("\n")
    // Counted only once the sound has left this machine. The numbers are exact, so a second
    // finishing of the same meeting would fail here.
    expect(arrived.match(/PUT \/storage/g)).toHaveLength(2)
    expect(arrived.match(/meetingNotes\.finishMeeting/g)).toHaveLength(1)
  })

  journey("ask in a meeting what was missed, end it, and read its summary", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const page = await openAccountPage(app, "Meetings")
    await page.getByRole("button", { name: "Record", exact: true }).click()
    await expect.poll(pillText(app), patience).toMatch(hasBegun)
    meeting.talk()
    const words = page.getByText("Yes, loud and clear.")
    await words.waitFor(patience)
    await (await findSmallPage(app, "recorder"))!.getByText(/^00:/).click()
    await page.getByRole("tab", { name: "Transcript", selected: true }).waitFor(patience)
    await words.waitFor(patience)
    // Which one is offered depends on the calendar, and so on the time of the day.
    const question = /^What (did I miss|is this meeting about)\?$/
    await page.getByRole("button", { name: question }).click()
    // The words stood once on the page before the question, in the transcript. A second occurrence
    // can only come with the answer.
    await expect.poll(() => words.count(), patience).toBeGreaterThan(1)
    await page.getByRole("tab", { name: "Summary" }).click()
    await page.getByRole("button", { name: "End recording" }).focus()
    await page.keyboard.press("Enter")
    await page.getByRole("heading", { name: "In short" }).waitFor(patience)
  })

  journey("silence the question about a program, and see that in the settings", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const page = await app.window.page()
    const search = page.getByRole("combobox", { name: "Search settings" })
    // Each poll presses the shortcut anew, because a press that comes before the page listens is
    // lost. `isVisible` answers at once and doesn't wait.
    const openSettings = async () => {
      await page.keyboard.press("Control+Comma")
      return search.isVisible()
    }
    await expect.poll(openSettings, patience).toBe(true)
    const settings = page.getByRole("dialog")
    await settings.getByRole("button", { name: "Meetings", exact: true }).click()
    meeting.callWith("zoom")
    await expect.poll(pillText(app), patience).toContain("Zoom uses your microphone")
    const question = (await findSmallPage(app, "recorder"))!
    await question.getByRole("button", { name: "More" }).click()
    await question.getByRole("button", { name: "Don’t ask for Zoom" }).click()
    // The settings have stayed open behind the question, so the program has to appear in them
    // without their being opened again.
    const askAgain = page.getByRole("button", { name: "Ask again for Zoom" })
    await askAgain.press("Enter", patience)
    await askAgain.waitFor({ state: "detached" })
  })

  journey("record one's own voice where no program hears the others", async ({ app }) => {
    // An environment is fixed when a process starts, so this has to come before `sitAtAMeeting`,
    // which starts the app.
    app.environment["OSKA_AUDIO_HELPER"] = ""
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    const page = await openAccountPage(app, "Meetings")
    await page.getByRole("button", { name: "Microphone" }).click()
    await page.getByRole("menuitemradio", { name: "Tischgerät" }).click()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(hasBegun)
    // The microphone chosen before the recording has to be the one named during it.
    await page.getByRole("button", { name: "Microphone: Tischgerät" }).waitFor(patience)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(hasFiveSeconds)
    await cloud.arrived()
    await endRecording(app)
    await expect.poll(() => countSounds(app), patience).toBe(0)
    expect((await cloud.arrived()).join("\n")).toContain("PUT /storage")
  })

  const restarted = journey.skipIf(!KeyRing.isAvailable)
  restarted("begin without the service, which has the meeting once it is back", async ({ app }) => {
    // Without one, nobody is signed in after a restart.
    const keyRing = await KeyRing.start()
    // Has to be in place before the first start, so that the sign-in is kept where the second
    // start finds it.
    Object.assign(app.environment, keyRing.environment)
    const meeting = await sitAtAMeeting(app)
    await meeting.hasKey()
    await app.end()
    const cloud = await app.cloud()
    // The service goes away between the end and the new start, so the app never reaches it before
    // the recording.
    await cloud.goAway()
    await app.start()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(hasBegun)
    await endRecording(app)
    await expect.poll(pillText(app), patience).toContain("Recorded")
    // The recording is finished but its sound stays here, as there is no service to take it. It
    // leaves only after `comeBack`.
    expect(countSounds(app)).toBe(1)
    await cloud.comeBack()
    await expect.poll(() => countSounds(app), { timeout: 60_000 }).toBe(0)
    // The app ends before the key ring that it uses.
    await app.end()
    await keyRing.stop()
  })

  journey("lose nothing of a meeting to a crash", async ({ app }) => {
    const meeting = await sitAtAMeeting(app)
    const cloud = await app.cloud()
    await meeting.pressTheKey()
    await expect.poll(pillText(app), patience).toMatch(hasBegun)
    meeting.talk()
    await expect.poll(pillText(app), patience).toMatch(hasFiveSeconds)
    // Five seconds have been recorded by now, so there is sound to be found again after the kill.
    // The next start has to hand it over without being asked, and finish the meeting once.
    await app.kill("main process")
    await cloud.arrived()
    await app.startSignedIn()
    await expect.poll(() => countSounds(app), patience).toBe(0)
    const arrived = (await cloud.arrived()).join("\n")
    expect(arrived.match(/PUT \/storage/g)).toHaveLength(2)
    expect(arrived.match(/meetingNotes\.finishMeeting/g)).toHaveLength(1)
  })
  journey(
    "sign out in a meeting: it can still be ended, and the key says why none begins",
    async ({ app }) => {
      const meeting = await sitAtAMeeting(app)
      await meeting.pressTheKey()
      await expect.poll(pillText(app), patience).toMatch(hasBegun)
      await app.signOut()
      await endRecording(app)
      await expect.poll(pillText(app), patience).toContain("Recorded")
      await meeting.pressTheKey()
      // Gives undefined as long as there is no alert window, and the poll then tries again.
      const alert = async () => (await findSmallPage(app, "alert"))?.innerText("body")
      await expect.poll(alert, patience).toContain("Sign in to record your meetings.")
      // Nobody is signed in, so the ended meeting stays on this machine, and the refused key press
      // has added no second one.
      expect(countSounds(app)).toBe(1)
    }
  )
})
