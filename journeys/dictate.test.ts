/*
 * Plays a person who holds three keys, speaks and lets go, and checks where the words end up: in
 * another program, a message, a terminal, a cell or only the list of recent dictations. The
 * overlay's small page shows how far a dictation has come, and the steps wait for its clock and
 * its messages. The history file on disk tells what was kept. Further journeys take away the
 * service, the overlay or the whole app in the middle.
 */
import { spawn } from "node:child_process"
import { globSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { describe, expect, onTestFinished } from "vitest"
import { hasDisplayPrograms } from "../desktop-shell/x11/fixtures/startDisplay.ts"
import { hasSoundServer } from "../main/recording/sound-capture/fixtures/SoundServer.ts"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { findSmallPage, sitAtAMeeting } from "./fixtures/sitAtAMeeting.ts"

/**
 * Starting programs and recognising speech take far longer than the one second a poll has by
 * default.
 */
const patience = { timeout: 30_000 }
const keys = ["ControlLeft", "AltLeft", "Space"] as const
/** What the service makes of it. */
const words = /^I will be at/

/**
 * Gives a function for polling that looks for the overlay anew each time. While there is none, the
 * text is undefined and the poll goes on.
 */
const overlayText = (app: OskaApp) => async () =>
  (await findSmallPage(app, "dictation"))?.innerText("body")

/** Somebody with a microphone, who writes a letter in another program. */
async function writeALetter(app: OskaApp) {
  const { keyboard, speak } = await sitAtAMeeting(app)
  const letter = join(app.userData, "letter")
  writeFileSync(letter, "")
  const editor = spawn("mousepad", [letter], { env: app.environment, stdio: "ignore" })
  // Runs after a failed journey too, so the editor doesn't stay behind.
  onTestFinished(() => void editor.kill())
  const read = async () => {
    // The text is read from the file, so each read first saves what the editor holds.
    await keyboard.press("ControlLeft", "KeyS")
    return readFileSync(letter, "utf8")
  }
  // It has the keyboard once it takes what is typed.
  await expect
    .poll(async () => {
      // An A is typed at each try, and several may pile up before one reaches the file.
      await keyboard.press("KeyA")
      return read()
    }, patience)
    .toMatch(/a/)
  // Selects those letters, so that the dictation replaces them. Otherwise the text wouldn't begin
  // with the expected words.
  await keyboard.press("ControlLeft", "KeyA")
  return {
    read,
    // Returns with the keys still held, so letGo has to follow. Speaking starts only once the
    // clock shows, as sound from before the recording would be missing.
    async beginToSpeak() {
      await expect
        .poll(async () => (await findSmallPage(app, "dictation")) !== undefined, patience)
        .toBe(true)
      await keyboard.hold(...keys)
      await expect.poll(overlayText(app), patience).toMatch(/\d\d:\d\d/)
      speak("I will be at the harbour market on Friday morning.")
      // Three seconds on the clock make sure that some of the sentence is in the recording.
      await expect.poll(overlayText(app), patience).toContain("00:03")
    },
    letGo: () => keyboard.release(...keys)
  }
}

/** The latest first. */
const listDictations = async (app: OskaApp): Promise<readonly string[]> => {
  // The star stands for a folder whose name isn't known here. Before the first dictation there is
  // no file, and the list is empty.
  const [file] = globSync(join(app.userData, "dictations/*/history.json"))
  if (!file) return []
  const { entries } = JSON.parse(readFileSync(file, "utf8")) as {
    readonly entries: readonly { readonly text: string | null }[]
  }
  // A null text marks an entry that has its sound but no words yet.
  return entries.map(({ text }) => text ?? "only sound")
}

describe.skipIf(!hasDisplayPrograms || !hasSoundServer)("with a display and sound", () => {
  journey("dictate into a letter, also when the service comes back late", async ({ app }) => {
    const person = await writeALetter(app)
    await person.beginToSpeak()
    await person.letGo()
    await expect.poll(person.read, patience).toMatch(words)

    const cloud = await app.cloud()
    await cloud.goAway()
    await person.beginToSpeak()
    await person.letGo()
    await expect.poll(overlayText(app), patience).toContain("The sound is kept")
    // The new dictation stands before the one that went well.
    expect(await listDictations(app)).toEqual(["only sound", expect.stringMatching(words)])
    await cloud.comeBack()
    const page = await findSmallPage(app, "dictation")
    await page!.getByRole("button", { name: "Try again" }).click()
    await expect.poll(overlayText(app), patience).toContain("Copied to the clipboard")
    // There are still two entries: trying again fills in the text of the one that lacked it and
    // adds no third.
    expect(await listDictations(app)).toEqual([
      expect.stringMatching(words),
      expect.stringMatching(words)
    ])
  })

  journey(
    "speak into a message or dictate, never both, and lose no text to a button",
    async ({ app }) => {
      const { keyboard, speak } = await sitAtAMeeting(app)
      const page = await app.window.page()
      const microphone = page.getByRole("button", { name: "Speak your message" })
      await expect
        .poll(async () => (await findSmallPage(app, "dictation")) !== undefined, patience)
        .toBe(true)
      await microphone.click()
      await page.getByRole("button", { name: "Stop listening" }).waitFor()
      // The message is listening at this moment. Its button going back to "Speak your message"
      // shows that the dictation has ended that.
      await keyboard.hold(...keys)
      await microphone.waitFor()
      // A button has the focus now, which takes no text, so the words must end up among the recent
      // dictations.
      await microphone.focus()
      await expect.poll(overlayText(app), patience).toMatch(/\d\d:\d\d/)
      speak("I will be at the harbour market on Friday morning.")
      await expect.poll(overlayText(app), patience).toContain("00:03")
      await keyboard.release(...keys)
      await expect.poll(overlayText(app), patience).toContain("Kept among your recent dictations")
      expect(await listDictations(app)).toEqual([expect.stringMatching(words)])

      const message = page.getByRole("textbox", { name: "Message" })
      // Filling also puts the focus into the message, so this time the dictation has somewhere to
      // go.
      await message.fill("Dear Ada.")
      await keyboard.hold(...keys)
      await expect.poll(overlayText(app), patience).toMatch(/\d\d:\d\d/)
      speak("I will be at the harbour market on Friday morning.")
      await expect.poll(overlayText(app), patience).toContain("00:03")
      await keyboard.release(...keys)
      await expect.poll(() => message.innerText(), patience).toMatch(/^Dear Ada\. I will be at/)
    }
  )

  journey("dictate into a terminal of the app, and into a cell", async ({ app }) => {
    const { keyboard, speak } = await sitAtAMeeting(app)
    const page = await app.window.page()
    await page.setViewportSize({ width: 1600, height: 860 })
    await expect
      .poll(async () => (await findSmallPage(app, "dictation")) !== undefined, patience)
      .toBe(true)
    // Ends when the keys are let go, not when the text has arrived, so callers poll for it.
    const dictate = async () => {
      await keyboard.hold(...keys)
      await expect.poll(overlayText(app), patience).toMatch(/\d\d:\d\d/)
      speak("I will be at the harbour market on Friday morning.")
      await expect.poll(overlayText(app), patience).toContain("00:03")
      await keyboard.release(...keys)
    }
    await chooseFolder(page, makeRepository(app))
    await page.keyboard.type("Hello")
    await page.keyboard.press("Enter")
    await page.getByRole("button", { name: "Terminal", exact: true }).click()
    const shell = page.locator(".xterm-rows:visible")
    // The prompt must stand at the end before anything is dictated, or the shell might not be
    // ready for input.
    await expect.poll(() => shell.innerText(), patience).toMatch(/[#$]\s*$/)
    await dictate()
    await expect.poll(() => shell.innerText(), patience).toMatch(/[#$]\sI will be at/)

    await page.getByRole("tab", { name: "Work" }).click()
    await page.getByRole("textbox", { name: "Message" }).fill("Write a canvas: a workbook")
    await page.keyboard.press("Enter")
    const grid = page.getByRole("application", { name: "Cells of the spreadsheet" })
    // The sheet is drawn on a canvas, and a click before it is ready would find no cell.
    await expect.poll(() => grid.getAttribute("aria-busy"), patience).toBe("false")
    await grid.locator("canvas[id^=univer-sheet]").click({ position: { x: 120, y: 72 } })
    const cell = grid.getByRole("status").first()
    // Confirms that the point at 120, 72 lies in B3, which holds 268 until the dictation replaces
    // it.
    await cell.getByText("B3 268", { exact: true }).waitFor()
    await dictate()
    // The selection must still be on B3, and the text must not end in a space.
    await expect.poll(() => cell.textContent(), patience).toMatch(/^B3 I will be at.*\S$/)
  })

  journey("have what was said until the overlay crashed", async ({ app }) => {
    const person = await writeALetter(app)
    await person.beginToSpeak()
    const overlay = (await findSmallPage(app, "dictation"))!
    const protocol = await overlay.context().newCDPSession(overlay)
    // Not awaited, as a page that crashes may never answer, and a rejection is expected and
    // dropped.
    void protocol.send("Page.crash").catch(() => {})
    await person.letGo()
    await expect.poll(person.read, patience).toMatch(words)
  })

  journey("lose nothing that was said to a crash of the app", async ({ app }) => {
    const person = await writeALetter(app)
    await person.beginToSpeak()
    await app.kill("main process")
    // The keys outlive the app and would otherwise still be down when the menu is opened by keys
    // below.
    await person.letGo()
    await app.startSignedIn()
    const page = await app.window.page()
    // Each poll walks through the menu again and then reads the history. One entry is expected at
    // the end, so repeated tries must not add more.
    const tryAgain = async () => {
      // The first one below File and "Recent dictations".
      for (const key of ["F10", "f", "r", "ArrowRight", "Enter"]) await page.keyboard.press(key)
      return listDictations(app)
    }
    await expect.poll(tryAgain, patience).toEqual([expect.stringMatching(words)])
  })
})
