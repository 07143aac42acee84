/*
 * Plays two meetings through while the service is away: one must outlive a restart and be saved
 * later, the other is deleted before the service has heard of it. Each journey begins with a
 * prepared meeting, takes the service away, acts in the window and then lets the service come
 * back. What still waits on disk is read from the folder of unsaved recordings, so an empty folder
 * is the sign that a meeting is settled. The group is skipped where display programs, a sound
 * server or a key ring are lacking.
 */
import { readdirSync } from "node:fs"
import { join } from "node:path"
import { describe, expect } from "vitest"
import { hasDisplayPrograms } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { hasSoundServer } from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { endRecording, hasBegun, pillText, sitAtAMeeting } from "./fixtures/sitAtAMeeting.ts"

const patience = { timeout: 30_000 }

/**
 * Gives back a function, not a number, so that expect.poll reads the folder anew at every try.
 */
const countSounds = (app: OskaApp) => () =>
  readdirSync(join(app.userData, "unsaved-meetings/recordings")).length

describe.skipIf(!hasDisplayPrograms || !hasSoundServer || !KeyRing.isAvailable)(
  "with a display, sound and a key ring",
  () => {
    journey(
      "lose the service in a meeting: after a restart it is there, with name and words, and is saved",
      async ({ app }) => {
        // A process gets its environment when it starts, so the key ring's variables must be in
        // place before anything starts the app.
        const keyRing = await KeyRing.start()
        Object.assign(app.environment, keyRing.environment)
        const meeting = await sitAtAMeeting(app)
        const cloud = await app.cloud()
        let page = await openAccountPage(app, "Meetings")
        await page.getByRole("button", { name: "Record", exact: true }).click()
        await expect.poll(pillText(app), patience).toMatch(hasBegun)
        meeting.talk()
        // The words must have arrived before the service goes away, as they are looked for again
        // after the restart.
        await page.getByText("Yes, loud and clear.").waitFor(patience)
        await cloud.goAway()
        // Without exact, a name matches as part of a longer one, and “Meeting” would find
        // “Meetings” too.
        await page.getByRole("button", { name: "Meeting", exact: true }).click()
        await page.getByRole("tab", { name: "Transcript" }).waitFor(patience)
        await page.getByRole("button", { name: /^What else can be done/ }).click()
        await page.getByRole("menuitem", { name: "Rename" }).click()
        await page.getByRole("textbox", { name: "Name" }).fill("Printer and texts")
        await page.getByRole("button", { name: "Rename" }).click()
        await page.getByRole("heading", { name: "Printer and texts" }).waitFor(patience)
        await endRecording(app)
        await expect.poll(pillText(app), patience).toContain("Recorded")
        // The next start leads to where people were last.
        await page.getByRole("link", { name: "Meetings", exact: true }).click()
        await page.getByRole("heading", { name: "Meetings", exact: true }).waitFor(patience)
        await app.end()

        // A plain start, without signing in again: the key ring has been kept running for this.
        // The service is still away.
        await app.start()
        page = await openAccountPage(app, "Meetings")
        await page.getByText("Yearly stocktaking").waitFor()
        await page.getByText("Printer and texts").click(patience)
        await page.getByText("Yes, loud and clear.").waitFor(patience)
        // More than one such button may stand there, and Playwright refuses to act on a locator
        // that matches several.
        const retry = page.locator("#root").getByRole("button", { name: "Try again" }).first()
        await retry.waitFor(patience)
        await cloud.comeBack()
        // By then it may have tried by itself.
        await retry.click({ timeout: 2000 }).catch(() => {})
        // Zero entries here mean that the recording no longer waits on disk; the summary below
        // shows that it was not just dropped.
        await expect.poll(countSounds(app), patience).toBe(0)
        await page.getByRole("tab", { name: "Summary" }).click()
        await page.getByRole("heading", { name: "In short" }).waitFor(patience)
        // The name was given during the outage, so it must still stand after the saving.
        await page.getByRole("heading", { name: "Printer and texts" }).waitFor()
        await keyRing.stop()
      }
    )

    journey(
      "delete a meeting that the service has never known: it is gone for good",
      async ({ app }) => {
        const meeting = await sitAtAMeeting(app)
        const cloud = await app.cloud()
        const page = await openAccountPage(app, "Meetings")
        // Goes away before the key is pressed, so the service hears nothing of the recording's
        // beginning either.
        await cloud.goAway()
        await meeting.pressTheKey()
        await expect.poll(pillText(app), patience).toMatch(hasBegun)
        await endRecording(app)
        const row = page.getByRole("link", { name: "Meeting", exact: true })
        await row.waitFor(patience)
        await page.getByRole("button", { name: "What else can be done with “Meeting”" }).click()
        await page.getByRole("menuitem", { name: "Delete" }).click()
        // The menu item only asks; this button confirms.
        await page.getByRole("button", { name: "Delete" }).click()
        await expect.poll(countSounds(app), patience).toBe(0)
        await expect.poll(() => page.getByText("Meeting", { exact: true }).count()).toBe(0)
        await cloud.comeBack()
        await cloud.arrived()
        await app.end()
        await app.startSignedIn()
        const list = await openAccountPage(app, "Meetings")
        // Another meeting has to be in the list first. A count of 0 would also be true of a list
        // that has not loaded yet.
        await list.getByText("Yearly stocktaking").waitFor(patience)
        expect(await list.getByRole("link", { name: "Meeting", exact: true }).count()).toBe(0)
        // Joined to one text, so that a single check covers whatever has arrived.
        expect((await cloud.arrived()).join("\n")).not.toContain("meetingNotes.finishMeeting")
      }
    )
  }
)
