/*
 * Edits an agent and checks that no change is lost on the way to the service. In one journey the
 * saving fails until the app is started again; in the other it is only slow, while the agent is
 * already being asked something. Both append the same sentence to the instructions and look for it
 * afterwards.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

async function openAgent(app: OskaApp, agentName: string) {
  const page = await openAccountPage(app, "Agents")
  await page.getByRole("link", { name: agentName }).click()
  const name = page.getByRole("textbox", { name: "Name", exact: true })
  await name.waitFor()
  return { page, name, instructions: page.getByRole("textbox", { name: "Instructions" }) }
}

journey(
  "what an agent's maker typed without a connection is saved at the next start",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    const { page, name, instructions } = await openAgent(app, "Cheese letters")
    // Refuses every saving of the agent from here on, so both the sentence and the new name have
    // to wait for the next start.
    await cloud.disturb({ path: "agent.update", status: 503 })
    await instructions.click()
    // To the end of the text, so that the typed sentence is added and replaces nothing.
    await page.keyboard.press("ControlOrMeta+End")
    await page.keyboard.type(" Name a cheese.")
    await page.getByText("Not saved. Trying again…").waitFor()
    await name.fill("Market letters")
    // What the user did last may be lost with a process; what is older is not.
    await page.waitForTimeout(1000)
    await app.end()

    await cloud.disturb({})
    await app.startSignedIn("--headless")
    // Its card has the new name before anybody has opened it.
    const later = await openAgent(app, "Market letters")
    // Polled, since the field may be there before its text is.
    await expect.poll(() => later.instructions.innerText()).toContain("Name a cheese.")
  }
)

journey("an agent that is tried out answers as it was written a moment ago", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const { page, instructions } = await openAgent(app, "Cheese letters")
  const trial = page.getByRole("complementary", { name: "Try it out" })
  const question = "How long does an open soft cheese keep?"
  await trial.getByRole("textbox", { name: "Message" }).fill(question)
  // With other tools it begins another conversation.
  await page.getByRole("combobox", { name: "Tools" }).click()
  await page.getByRole("option", { name: "Make pictures" }).click()
  await page.keyboard.press("Escape")

  // The saving takes a second longer, so it is still under way when the question is sent. An
  // answer from the older instructions would lack the sentence.
  await cloud.disturb({ path: "agent.update", delayMs: 1000 })
  await instructions.click()
  await page.keyboard.press("ControlOrMeta+End")
  await page.keyboard.type(" Name a cheese.")
  await trial.getByRole("button", { name: "Send" }).click()
  await trial.getByRole("article", { name: "You" }).getByText(question).waitFor()
  // The answer ends with what the agent keeps to.
  const answer = trial.getByRole("article", { name: "Assistant" })
  // The new sentence follows the old ending, so the agent has answered by the text as it was just
  // typed.
  await answer.getByText("“Yours, Low Tide”. Name a cheese.").waitFor()
})
