/*
 * Sets a concise style and own instructions, switches the country, and asks the same app a
 * question after a restart. The answer has to follow the instructions and leave the country out.
 * The settings must have reached the cloud before the app ends, so the journey counts the saves
 * first.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("say how answers should be: they are, also after a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const page = await app.window.page()
  const openPersonalization = async () => {
    await page.keyboard.press("Control+Comma")
    return page.getByRole("button", { name: "Personalization" }).isVisible()
  }
  await expect.poll(openPersonalization).toBe(true)
  await page.getByRole("button", { name: "Chat", exact: true }).click()
  await page.getByRole("switch", { name: "Your country" }).click()

  await page.getByRole("button", { name: "Personalization" }).click()
  await page.getByRole("combobox", { name: "Style of the answers" }).click()
  await page.getByRole("option", { name: "Concise" }).click()
  await page.getByRole("textbox", { name: "Your own instructions" }).fill("Name the shelf.")
  await page.getByText("A week, at 4 °C.").waitFor()
  await page.keyboard.press("Escape")
  // What was typed last is on its way when the dialog closes.
  const saves: string[] = []
  // push returns the new length, so each try answers with the total so far: one save found now and
  // one later give 1, then 2. A third would fail the check.
  const countSaves = async () => {
    const arrived = await cloud.arrived()
    return saves.push(...arrived.filter((request) => request.includes("saveInstructions")))
  }
  await expect.poll(countSaves).toBe(2)

  await app.end()
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const after = await app.window.page()
  await after
    .getByRole("textbox", { name: "Message" })
    .fill("How long does an open soft cheese keep?")
  await after.keyboard.press("Enter")
  const answer = after.getByRole("article", { name: "Assistant" })
  // The texts below are read once, without retries, so the quote in the answer is waited for
  // first.
  await answer.getByRole("blockquote").waitFor()
  expect(await answer.innerText()).toContain("Name the shelf.")
  expect(await answer.innerText()).toContain("A week, at 4 °C.")
  expect(await answer.innerText()).not.toContain("In Norway")
})
