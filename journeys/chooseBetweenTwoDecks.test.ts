/*
 * Plays a conflict between two installations of the app that use the same cloud. The first is
 * killed with a change to a slide's title that it has not saved, the second then saves a change of
 * its own, and the first has to offer both versions when it starts again. Each title grows by a
 * different ending, so the text on the slide tells whose version is shown. At the end the kept
 * version has to reach the second machine, too.
 */
import { readdirSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect, onTestFinished } from "vitest"
import { journey } from "./driver/journey.ts"
import { OskaApp } from "./driver/OskaApp.ts"

async function openChat(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  await page.getByRole("link", { name: "Documents", exact: true }).click()
  await page.getByRole("button", { name: "Open beside the chat" }).click()
  return page
}

/**
 * Matches a part of the text, so "Tidewater" finds the title before and after anything is added to
 * it.
 */
const titleOf = (page: Page, text: string) =>
  page.getByRole("region", { name: "Slide 1" }).locator("tspan", { hasText: text })

async function addToTitle(page: Page, text: string): Promise<void> {
  // What is pressed lies over the drawn slide.
  await titleOf(page, "Tidewater").click({ force: true })
  await page.getByRole("textbox", { name: "Text on the slide" }).waitFor()
  // Puts the caret behind the last word, so the text is added and replaces nothing.
  await page.keyboard.press("End")
  await page.keyboard.type(text)
}

/**
 * Returns only once the page says that it has saved, so what follows can count on it. The change
 * that is meant to be lost to the cloud goes without this call.
 */
async function save(page: Page): Promise<void> {
  await page.keyboard.press("Escape")
  await page.getByText("Saved", { exact: true }).waitFor()
}

journey(
  "two machines change a deck: nobody's slides vanish without a question",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1500, height: 900 })
    await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
    await page.keyboard.press("Enter")
    await addToTitle(page, " in May")
    await save(page)
    await addToTitle(page, ", mine")
    // Less than a save waits for.
    await page.waitForTimeout(1300)
    await app.kill("main process")

    const other = await OskaApp.install()
    // Runs when the test fails, too, so the second installation does not stay behind.
    onTestFinished(() => other.remove())
    // Has to stand before the start: with the environment of the first app's cloud, both machines
    // meet the same deck.
    Object.assign(other.environment, (await app.cloud()).environment)
    await other.start("--headless")
    await (await other.signInScreen()).signIn()
    const there = await openChat(other)
    await addToTitle(there, ", theirs")
    await save(there)

    await app.startSignedIn("--headless")
    const again = await openChat(app)
    // The ending ", mine" was never seen as saved before the kill, so the first machine has to
    // have kept it itself.
    await titleOf(again, "Tidewater Dairy in May, mine").waitFor({ state: "attached" })
    await again.getByRole("button", { name: "Look at it: The other one" }).click()
    await titleOf(again, "Tidewater Dairy in May, theirs").waitFor({ state: "attached" })
    await again.getByRole("button", { name: "Download: The other one" }).click()
    const downloads = join(app.environment["HOME"]!, "Downloads")
    await again.getByText("is in your downloads").waitFor()
    // The whole list is compared, so a second file or another name fails as well.
    expect(readdirSync(downloads)).toEqual(["Tidewater Dairy (the other one).pptx"])
    await again.getByRole("button", { name: "Keep mine" }).click()
    await again.getByText("Saved", { exact: true }).waitFor()
    // The other machine has changed nothing since then, and follows as soon as somebody is back there.
    await there.evaluate(() =>
      document.dispatchEvent(new Event("visibilitychange", { bubbles: true }))
    )
    await titleOf(there, "Tidewater Dairy in May, mine").waitFor({ state: "attached" })
  }
)
