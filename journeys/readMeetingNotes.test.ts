/*
 * Opens a recorded meeting from the list and checks its citations, transcript, speakers, questions
 * and deletion. The first journey builds up state as it goes: the transcript is opened by a
 * citation, scrolled, renamed and then copied, so the copy has to show the new name. The other two
 * go to a meeting by its address from another workspace, and to one whose content doesn't arrive.
 * They disturb single calls of the cloud to bring that about.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

journey(
  "read what was decided in a meeting, hear who said it, and ask about it",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await openAccountPage(app, "Meetings")
    await page.getByText("Yearly stocktaking").click()
    const citation = page.getByRole("button", { name: "Said at 00:00:28" })
    await citation.click()
    const transcript = page.getByRole("region", { name: "Transcript" })
    const passage = transcript.getByText("00:00:28")
    await expect.poll(() => passage.isVisible()).toBe(true)
    await page.goBack()
    // The same citation has to lead to the transcript a second time, after going back.
    await citation.click()

    await dragScrollBar(page, 0.7)
    const later = transcript.getByText(/^02:/)
    await expect.poll(() => later.count()).toBeGreaterThan(3)
    // Only one speaker button is renamed here, the second that matches. More than one "Amina"
    // afterwards shows that the name was taken over for the speaker's other passages too.
    await transcript.getByRole("button", { name: "Speaker 2" }).nth(1).click()
    await page.keyboard.type("Amina")
    await page.keyboard.press("Enter")
    await expect
      .poll(() => transcript.getByRole("button", { name: "Amina" }).count())
      .toBeGreaterThan(1)
    await page.getByRole("button", { name: "Copy transcript" }).click()
    const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
    // The copy has to hold a line that begins with `[03:`, later than the `02:` passages scrolled
    // to above, and with the new name in it.
    await expect.poll(clipboard).toMatch(/^\[03:\S+\] Amina: /m)

    await page.getByRole("textbox", { name: "Message" }).fill("What did I promise?")
    await page.keyboard.press("Enter")
    const answer = page
      .getByRole("complementary", { name: "Ask about it" })
      .getByText("to the workshop")
    await expect.poll(() => answer.isVisible()).toBe(true)

    await page.getByRole("link", { name: "Meetings" }).first().click()
    await page.getByText("Yearly stocktaking").click()
    // The answer has to be there again after the meeting was left and reopened from the list.
    await expect.poll(() => answer.isVisible()).toBe(true)

    // In a narrow window the notice lies over the button, and stays under the mouse.
    await page.getByText("The transcript is copied.").waitFor({ state: "detached" })
    await page.setViewportSize({ width: 800, height: 800 })
    const ask = page.getByRole("button", { name: "Ask about it" })
    await ask.click()
    await page.keyboard.press("Escape")
    await expect.poll(() => ask.evaluate((button) => button.matches(":focus"))).toBe(true)
  }
)

/** To so much of its length, from the top. */
async function dragScrollBar(page: Page, part: number): Promise<void> {
  const box = await page.getByRole("region", { name: "Transcript" }).evaluate((region) => {
    // Climbs to the nearest ancestor whose content is taller than itself, which is the one with
    // the scroll bar. There has to be one, or the climb ends in an error at the root.
    let scroller = region.parentElement!
    while (scroller.scrollHeight <= scroller.clientHeight) scroller = scroller.parentElement!
    const { right, top, height } = scroller.getBoundingClientRect()
    return { right, top, height }
  })
  // Five pixels from the right edge and six below the top is where the thumb is gripped, so the
  // scroller has to stand at its beginning. With top 100, height 600 and part 0.7, the drag goes
  // from 106 to 520.
  const x = box.right - 5
  await page.mouse.move(x, box.top + 6)
  await page.mouse.down()
  await page.mouse.move(x, box.top + part * box.height, { steps: 10 })
  await page.mouse.up()
}

journey(
  "open a meeting of another workspace: the way there is one press, until it is deleted",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await openAccountPage(app, "Meetings")
    await page.getByText("Yearly stocktaking").click()
    const heading = page.getByRole("heading", { name: "Yearly stocktaking" })
    await heading.waitFor()
    const address = page.url()
    // A path that begins with a slash replaces the whole path of `address` and keeps its origin.
    await page.goto(new URL("/work/9b2f6e10-0000-4000-8000-000000000038", address).href)
    await page.getByRole("link", { name: "Go to Harbour site" }).click()
    await app.window.shows("Count says 318 wheels")
    await page.goto(address)
    await app.window.shows("This meeting is in another of your workspaces.")
    await page.getByRole("link", { name: /^Go to / }).click()
    await heading.waitFor()

    await page.getByRole("button", { name: /^What else can be done/ }).click()
    await page.getByRole("menuitem", { name: "Delete" }).click()
    const cloud = await app.cloud()
    // The call for deleting is lost, yet the page has to return to the list, and the old address
    // has to lead to nothing.
    await cloud.disturb({ path: "deleteMeeting", isLost: true })
    await page.getByRole("button", { name: "Delete" }).click()
    await page.getByRole("heading", { name: "Meetings", exact: true }).waitFor()
    await page.goto(address)
    await app.window.shows("Nothing is here")
  }
)

journey("open a meeting that doesn’t come: it says so, and is asked for again", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await openAccountPage(app, "Meetings")
  const row = page.getByText("Yearly stocktaking")
  await row.waitFor()
  const cloud = await app.cloud()
  // An hour is far longer than the journey, so the call neither fails nor answers. The page has to
  // give up waiting by itself.
  await cloud.disturb({ path: "getMeeting", delayMs: 60 * 60_000 })
  await row.click()
  await page.getByRole("heading", { name: "Yearly stocktaking" }).waitFor()
  await page.getByText("This page couldn’t be loaded").waitFor()
  await cloud.disturb({})
  await page.getByRole("main").getByRole("button", { name: "Try again" }).first().click()
  await page.getByRole("button", { name: "Said at 00:00:28" }).waitFor()
})
