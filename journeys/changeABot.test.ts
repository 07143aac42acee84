/*
 * Changes a bot in one window and watches the other window take over the change, without a reload
 * there. A build of the app that opens two windows is made once in a temporary folder and handed
 * to the journey as its script. Routines, instructions, rights and name follow one another, and
 * both windows are brought to the same view before the changes.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { afterAll, beforeAll, expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"
import { buildAppInTwoWindows } from "./fixtures/buildTwoWindows.ts"

const folder = mkdtempSync(join(tmpdir(), "two-windows-"))
let script: string
beforeAll(async () => {
  script = await buildAppInTwoWindows(folder)
})
afterAll(() => rmSync(folder, { recursive: true }))

/**
 * The label tells the state: “Pause” while the routine runs, “Go on” once it is paused. The first
 * button stands for the first routine in the panel.
 */
const pauseButton = (page: Page, name: "Pause" | "Go on") =>
  page.getByRole("tabpanel", { name: "Routines" }).getByRole("button", { name }).first()

const instructions = (page: Page) => page.getByRole("tabpanel", { name: "Instructions" })

async function openProfile(page: Page, name = "Market watcher"): Promise<void> {
  await page.getByRole("heading", { name }).getByRole("button").click()
  await page.getByRole("button", { name: "Advanced settings" }).click()
}

journey(
  "change a bot's routines, instructions, rights and name: both windows show it",
  async ({ app }) => {
    // Set before the start, so that the app comes up with the build for two windows.
    app.script = script
    await app.startSignedIn("--headless")
    const one = await app.window.page()
    const pages = one.context().pages()
    // The context may hold further pages, so the second window is picked by its address and by not
    // being the first.
    const other = pages.find((page) => page !== one && page.url().startsWith("https://app.oska"))!
    for (const page of [one, other]) {
      await openBot(page)
      await openBesideBot(page, "routines", "Routines")
    }
    const cloud = await app.cloud()
    // The first attempt to pause meets a 503 and must tell the user so. The empty disturbance
    // afterwards lets the second attempt through.
    await cloud.disturb({ path: "routines.pause", status: 503 })
    await pauseButton(one, "Pause").click()
    await one.getByText("couldn’t be paused. Try it again.").waitFor()
    await cloud.disturb({})
    await pauseButton(one, "Pause").click()
    await pauseButton(other, "Go on").waitFor()

    for (const page of [one, other]) await openBesideBot(page, "instructions", "Instructions")
    await instructions(one).getByRole("button", { name: "Edit", exact: true }).click()
    await instructions(one).getByRole("textbox").click()
    // Puts the caret at the very end, so the sentence is added and the existing instructions stay.
    await one.keyboard.press("Control+End")
    await one.keyboard.type(" Leave out the eels.")
    await instructions(one).getByRole("button", { name: "Save", exact: true }).click()
    await instructions(other).getByText("Leave out the eels.").waitFor()

    await openProfile(one)
    await openProfile(other)
    await one.getByRole("combobox", { name: /Gmail/ }).click()
    await one.getByRole("option", { name: "Reads" }).click()
    // The text is polled, since the change reaches the other window some time after the click.
    await expect
      .poll(() => other.getByRole("combobox", { name: /Gmail/ }).innerText())
      .toContain("Reads")
    await one.getByRole("button", { name: "Rename" }).click()
    await one.getByRole("textbox", { name: "Name" }).fill("Fishmonger")
    await one.keyboard.press("Enter")
    await other.getByRole("heading", { name: "Fishmonger" }).first().waitFor()
  }
)
