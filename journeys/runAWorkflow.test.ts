/*
 * Starts a workflow from the chat and takes it through its form, a question, a permission and a
 * stop. The page is reloaded twice, once with the form half done and once during the run, and both
 * times the journey goes on where it was.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { press } from "./driver/press.ts"

journey("run a workflow, fill in its form, reload the page, and stop it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill("Run the weekly numbers")
  await page.keyboard.press("Enter")
  const run = page.getByRole("region", { name: "Weekly numbers" })
  await run.getByLabel("First day of the week").fill("2026-04-27")
  await run.getByRole("combobox", { name: "Till" }).click()
  await page.getByRole("option", { name: "Market stall" }).click()
  // What was filled in is still there.
  await page.reload()
  await press(run.getByRole("button", { name: "Start" }))
  await run.getByText("Open the till of the market stall").waitFor()

  // The run goes on without the page.
  await page.reload()
  const question = run.getByRole("region", { name: "Two returns have no reason" })
  await question.getByRole("combobox", { name: "What was it?" }).click()
  await page.getByRole("option", { name: "Spoilt" }).click()
  await question.getByRole("button", { name: "Send" }).click()
  const leave = run.getByRole("group", { name: "May it change these files?" })
  await leave.waitFor()
  // The answered question must not leave its button behind while the permission is open.
  expect(await run.getByRole("button", { name: "Send" }).count()).toBe(0)
  const isChanged = async (): Promise<boolean> => {
    // A question takes no press that was meant for what stood there before.
    const allow = leave.getByRole("button", { name: "Allow" })
    // A press that finds no button within half a second is passed over. The poll presses again
    // until the changed file is shown.
    await allow.click({ timeout: 500 }).catch(() => {})
    return run.getByText("Changed returns.md").isVisible()
  }
  await expect.poll(isChanged).toBe(true)

  const stop = run.getByRole("button", { name: "Stop the workflow" })
  await stop.click()
  await run.getByText("Stopped: Weekly numbers").waitFor()
  expect(await stop.count()).toBe(0)
})
