/*
 * Kills the app while something is typed, sent or edited, starts it again and looks for the words
 * in the new window. The journeys take their page and message field from openComposer and must
 * call it again after a kill, because the old page is gone. Pauses before a kill decide what may
 * be lost: text older than a second has to be there. The last journey holds up the app's database
 * with keepDiskBusy, so that writing is delayed while the test moves on to another place.
 */
import { setTimeout } from "node:timers/promises"
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { openWritingPlace, readField, writingPlaces } from "./driver/writingPlaces.ts"

/**
 * Waits until the field is visible, but does not click it. Journeys that type with page.keyboard
 * right afterwards therefore also need the app to put the focus there by itself.
 */
async function openComposer(app: OskaApp) {
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.waitFor()
  return { page, field }
}

/**
 * A locator looks at the page anew at each use, so count() and innerText() give what stands there
 * at that moment.
 */
const questions = (page: Page) => page.getByRole("article", { name: "You" })
const answers = (page: Page) => page.getByRole("article", { name: "Assistant" })

/** What the user did last may be lost with a process; what is older is not. */
const aSecond = 1000
/** So soon whatever is typed is safe, in milliseconds. */
const aMoment = 400
/** For so long the app would come back to a new chat that the service has just made. */
const placeIsKnownMs = 2500

journey("messages that never got through are found again after a kill", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.answerAtOnce()
  const { page, field } = await openComposer(app)
  // Sending fails with 503 from here on, until disturb({}) is called after the restart.
  await cloud.disturb({ path: "/api/chat/send", status: 503 })
  await page.keyboard.type("Write /minu")
  // Enter has to pick the option here. Without this wait it could be pressed before the list is
  // there.
  await page.getByRole("option", { name: /^Minutes/ }).waitFor()
  await page.keyboard.press("Enter")
  await page.keyboard.type("of today")
  await page.keyboard.press("Enter")
  await page.getByText("Something went wrong").waitFor()
  await page.keyboard.type("And more")
  await page.keyboard.press("Enter")
  // The first one goes before it, and does not get through.
  await expect.poll(() => field.innerText()).toContain("And more")
  // Makes the second message older than what may be lost, so it has to be found after the kill.
  await page.waitForTimeout(aSecond)
  await app.kill("main process")

  await cloud.disturb({})
  await app.startSignedIn("--headless")
  const later = await openComposer(app)
  // What was refused before somebody's eyes goes when they say so.
  await later.page.getByRole("button", { name: "Try again" }).click()
  await answers(later.page).waitFor()
  // The second message is sent after the first answer has ended, so that the count of 2 below
  // stands for two finished turns.
  await later.page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  // The s flag lets the dots run over line breaks. innerText() also fails if more than one
  // question matches, so this proves that the first message was not sent twice.
  expect(await questions(later.page).innerText()).toMatch(/Write.*Minutes.*of today/s)
  expect(await later.field.innerText()).toContain("And more")
  await later.field.press("Enter")
  await expect.poll(() => answers(later.page).count()).toBe(2)
  expect((await later.field.innerText()).trim()).toBe("")
})

journey.for([0, 90])(
  "a kill %i ms after Enter: the question stands in one place",
  async (delayMs, { app }) => {
    await app.startSignedIn("--headless")
    const { page } = await openComposer(app)
    await page.keyboard.type("Asked once")
    // The text is old enough to be kept before Enter is pressed. What the kill can still cut off
    // is the sending itself.
    await page.waitForTimeout(aSecond)
    await page.keyboard.press("Enter")
    await page.waitForTimeout(delayMs)
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const later = await openComposer(app)
    await answers(later.page).waitFor()
    // Either the question had gone out before the kill or it goes out after the start. Both must
    // end with one question and an empty field, never with a copy in each.
    expect(await questions(later.page).count()).toBe(1)
    expect((await later.field.innerText()).trim()).toBe("")
    await later.page.getByRole("button", { name: "Show or hide the sidebar" }).click()
    // One chat in the list, which is named after its question.
    await later.page.getByRole("link", { name: "Asked once" }).waitFor()
    expect(await later.page.getByRole("link", { name: "Asked once" }).count()).toBe(1)
  }
)

journey("an edit that was begun is found again, and a new chat is a new one", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.answerAtOnce()
  const { page, field } = await openComposer(app)
  await page.keyboard.type("First words")
  await page.keyboard.press("Enter")
  await answers(page).waitFor()
  // Outlasts the time in which the app would return to the chat just made, so Control+N below has
  // to lead to another one.
  await page.waitForTimeout(placeIsKnownMs)
  await questions(page).hover()
  await page.getByRole("button", { name: "Edit" }).click()
  // The edit field must have the focus and hold the old text before anything is typed. The caret
  // is expected at its end: “First words” becomes “First words, and others”.
  await expect.poll(() => page.locator(":focus").innerText()).toBe("First words")
  await page.keyboard.type(", and others")

  // Somebody looks at something else meanwhile.
  await page.keyboard.press("Control+N")
  await app.window.isAt("/work")
  await cloud.disturb({ path: "/api/chat/send", status: 503 })
  await field.fill("Never sent")
  await field.press("Enter")
  await page.getByText("Something went wrong").waitFor()
  await page.keyboard.press("Control+N")
  // A chat that never reached the service is listed as a button, while a sent one is a link, as
  // “First words” is below.
  await page.getByRole("button", { name: "Never sent" }).waitFor()
  expect(await questions(page).count()).toBe(0)
  await page.waitForTimeout(aSecond)
  await app.kill("main process")

  await app.startSignedIn("--headless")
  const later = await openComposer(app)
  await later.page.getByRole("button", { name: "Never sent" }).click()
  await questions(later.page).getByText("Never sent").waitFor()
  const tryAgain = later.page.getByRole("button", { name: "Try again" })
  await tryAgain.waitFor()
  await cloud.disturb({})
  await tryAgain.click()
  await answers(later.page).waitFor()
  await later.page.getByRole("button", { name: "Show or hide the sidebar" }).click()
  await later.page.getByRole("link", { name: "First words" }).click()
  await later.page.getByText("First words, and others").waitFor()
})

/** So long a slow disk writes something else, in milliseconds. */
const busyMs = 1000

/**
 * Holds a readwrite transaction on the store, and other transactions on it that come later have to
 * wait until this one ends. The promise resolves once the transaction has begun, not when it is
 * over, so the caller can type while the disk is busy.
 */
const keepDiskBusy = (page: Page): Promise<void> =>
  page.evaluate(
    (durationMs) =>
      new Promise((resolve) => {
        // Opens the database in the version it has. The app must have made the “files” store
        // already, or the transaction could not be opened.
        const opening = indexedDB.open("kept")
        opening.addEventListener("success", () => {
          const files = opening.result.transaction("files", "readwrite").objectStore("files")
          const end = performance.now() + durationMs
          const goOn = (): void => {
            // A transaction stays open as long as a callback makes another request. Reading a key
            // changes nothing, and once the time is up no request follows and the transaction
            // completes.
            if (performance.now() < end) files.get("none").addEventListener("success", goOn)
          }
          goOn()
          resolve()
        })
      }),
    busyMs
  )

journey("whatever was being written is found again after a kill", async ({ app }) => {
  await app.startSignedIn("--headless")
  for (const place of writingPlaces) {
    const field = await openWritingPlace(app, place)
    await field.pressSequentially("Half a th")
    await keepDiskBusy(field.page())
    // The next place comes before these letters are on the disk.
    await field.pressSequentially("ought")
  }
  // Counted from the last place: 1000 ms until its transaction ends and 400 ms for the letters to
  // be written, so 1400 ms in all.
  await setTimeout(busyMs + aMoment)
  await app.kill("main process")

  await app.startSignedIn("--headless")
  for (const place of writingPlaces) {
    const field = await openWritingPlace(app, place)
    await expect.poll(() => readField(field), { message: place.name }).toContain("Half a thought")
  }
})
