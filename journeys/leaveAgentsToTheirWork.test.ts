/*
 * Lets an agent work on a goal or a repeated question and steers it from the window while it is
 * busy. startSession makes a repository, opens it in the app and waits for a first answer, so the
 * journeys start with a session that exists. Files written into that folder decide when a goal is
 * met, which lets the test choose the moment at which the agent finishes.
 */
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function startSession(app: OskaApp) {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  // The size is set again after a restart, because it belongs to the page and not to the app.
  await page.setViewportSize({ width: 1280, height: 860 })
  await chooseFolder(page, folder)
  await page.keyboard.type("What is in here?")
  await page.keyboard.press("Enter")
  await page.getByText("I have only looked at the folder").waitFor()
  return { page, folder, message: page.getByRole("textbox", { name: "Message" }) }
}

async function chooseForGoal(page: Page, action: string): Promise<void> {
  // The menu is opened anew for each action, as choosing an item is expected to close it.
  await page.getByRole("button", { name: "What to do with the goal" }).click()
  await page.getByRole("menuitem", { name: action }).click()
}

journey(
  "give the agent a goal, change it while it spends its budget, and clear it",
  async ({ app }) => {
    const { page, folder, message } = await startSession(app)
    const bar = page.getByRole("region", { name: "Goal" })
    const objective = page.getByRole("textbox", { name: "Goal" })
    await message.click()
    await page.keyboard.type("/goal")
    await page.getByRole("option", { name: /^goal/ }).waitFor()
    await page.keyboard.press("Enter")
    await objective.fill("Wait until one.md is there")
    // The comma does not count as a decimal point: “1,5k” is read as 15k, which the form shows as
    // 15,000 tokens and the bar as 15K.
    await page.getByRole("textbox", { name: "Token budget" }).fill("1,5k")
    await page.getByText("15,000 tokens").waitFor()
    await page.getByRole("button", { name: "Begin" }).click()

    // The pattern wants a first digit from 1 to 9, so “0 of 15K tokens” does not match. It waits
    // until the agent has really spent something.
    await bar.getByText(/^[1-9]\d* of 15K tokens/).waitFor()
    await chooseForGoal(page, "Change")
    await page.getByRole("textbox", { name: "Token budget" }).fill("2m")
    await page.getByRole("button", { name: "Save" }).click()
    await bar.getByText(/^[1-9]\d* of 2M tokens/).waitFor()

    // The agent is done before the next change is.
    await chooseForGoal(page, "Change")
    await objective.fill("Wait until two.md is there")
    // Meets the goal while the form with the new words is still open, so that Save comes too late.
    writeFileSync(join(folder, "one.md"), "One\n")
    await page.getByText("The goal is met").waitFor()
    await page.getByRole("button", { name: "Save" }).click()
    await page.getByText("The goal has changed meanwhile.").waitFor()
    // The words must not be lost with the refused change. They come back in the form for a new
    // goal, and Begin sets them as one.
    await page.getByRole("button", { name: "Show what I wrote" }).click()
    await page.getByRole("dialog", { name: "Set a goal" }).waitFor()
    await page.getByRole("button", { name: "Begin" }).click()
    await bar.getByText("two.md").waitFor()

    await message.fill("/goal Wait until three.md is there")
    await page.keyboard.press("Enter")
    await page.getByText("The assistant stops working on “Wait until two.md is there”.").waitFor()
    // Escape declines to replace the goal and must put the whole command back into the field, so
    // that the same text can be sent again.
    await page.keyboard.press("Escape")
    await message.getByText("/goal Wait until three.md is there").waitFor()
    await message.press("Enter")
    await page.getByRole("button", { name: "Replace" }).click()
    await bar.getByText("three.md").waitFor()

    await chooseForGoal(page, "Pause")
    // Pausing also has to end the answer that is running, and going on has to start work without
    // another message.
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    await chooseForGoal(page, "Go on")
    await bar.getByRole("img", { name: "The assistant works on it" }).waitFor()
    await chooseForGoal(page, "Clear")
    await page.getByRole("button", { name: "Clear the goal" }).click()
    await bar.waitFor({ state: "hidden" })
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
  }
)

journey("have a question asked again and again, over a kill, and cancel that", async ({ app }) => {
  const first = await startSession(app)
  await first.message.fill("/loop Has anything changed?")
  await first.page.keyboard.press("Enter")
  await first.page.getByRole("textbox", { name: "Every" }).fill("1")
  // The kill comes before Begin, so what has to survive is the form with its question and
  // interval, not a running loop.
  await first.page.getByText(/^Next: /).waitFor()
  await app.kill("main process")

  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByText(/^Next: /).waitFor()
  await page.getByRole("button", { name: "Begin" }).click()

  const openLoop = async () => {
    await page.getByRole("button", { name: "Loops" }).click()
    await page.getByRole("menuitem", { name: "Has anything changed?" }).click()
  }
  // Nobody waits for minutes in a test.
  await openLoop()
  await page.getByRole("combobox", { name: "Unit" }).click()
  await page.getByRole("option", { name: "second" }).click()
  await page.getByRole("button", { name: "Save" }).click()
  // Several runs with an equal answer are told in one line, so this text also shows that the loop
  // ran more than once.
  await page.getByText("runs with the same answer").waitFor()

  await openLoop()
  await page.getByRole("button", { name: "Cancel this loop" }).click()
  await page.getByText("Canceled the loop").waitFor()
  // The button goes away with the last loop, which shows that none is left.
  await page.getByRole("button", { name: "Loops" }).waitFor({ state: "hidden" })
})
