/*
 * Sends a bot one message made of a quoted passage, typed text, a mention of a document and a
 * dropped file. The parts are gathered in the composer one after another, then looked for in the
 * message that was sent.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"

journey("send a bot a passage of its report, another document and a file", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  await openBesideBot(page, "summer.md", "summer")
  const report = page.getByRole("tabpanel", { name: "summer.md" })
  // The way into the message is there, too, while the report has all the room.
  await page.getByRole("button", { name: "Fill the page" }).click()
  // Three clicks select the whole paragraph, not just a word.
  await report.getByText("Twelve markets").click({ clickCount: 3 })
  await page.getByRole("button", { name: "Quote", exact: true }).click()
  // Nothing clicks the composer before this, so Quote has to leave the focus in it.
  await page.keyboard.type("is that also in @prices")
  await page.getByRole("option", { name: /prices\.csv/ }).click()
  const composer = page.getByRole("textbox", { name: "Message" })
  // The file is made inside the page, since a DataTransfer can't be handed over from the test.
  await composer.evaluate((element) => {
    const dataTransfer = new DataTransfer()
    dataTransfer.items.add(new File(["June"], "months.txt"))
    const place = { bubbles: true, cancelable: true }
    element.dispatchEvent(new DragEvent("drop", { ...place, dataTransfer }))
  })
  await page.getByRole("list", { name: "Attached files" }).getByText("months.txt").waitFor()
  await page.getByRole("button", { name: "Send", exact: true }).click()
  const sent = page.getByRole("article", { name: "You" }).last()
  await sent.getByText("is that also in").waitFor()
  // The s flag lets the dots run across line breaks, and the pattern holds the order.
  expect(await sent.innerText()).toMatch(/Twelve markets.*is that also in.*prices\.csv/s)
  await sent.getByText("months.txt").waitFor()
  expect(await composer.innerText()).not.toContain("Twelve markets")
})
