import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("say how answers should be: they are, also after a restart", async ({ app }) => {
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const page = await app.window.page()
  const openPersonalization = async () => {
    await page.keyboard.press("Control+Comma")
    return page.getByRole("button", { name: "Personalization" }).isVisible()
  }
  await expect.poll(openPersonalization, { timeout: 20_000 }).toBe(true)
  await page.getByRole("button", { name: "Chat", exact: true }).click()
  await page.getByRole("switch", { name: "Your country" }).click()

  await page.getByRole("button", { name: "Personalization" }).click()
  await page.getByRole("combobox", { name: "Style of the answers" }).click()
  await page.getByRole("option", { name: "Concise" }).click()
  await page.getByRole("textbox", { name: "Your own instructions" }).fill("Name the shelf.")
  await page.getByText("A week, at 4 °C.").waitFor()
  await page.keyboard.press("Escape")

  await app.end()
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const after = await app.window.page()
  await after
    .getByRole("textbox", { name: "Message" })
    .fill("How long does an open soft cheese keep?")
  await after.keyboard.press("Enter")
  const answer = after.getByRole("article", { name: "Assistant" })
  await answer.getByText("Name the shelf.").waitFor()
  expect(await answer.innerText()).toContain("A week, at 4 °C.")
  expect(await answer.innerText()).not.toContain("In Norway")
})
