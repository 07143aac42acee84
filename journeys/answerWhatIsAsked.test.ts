/*
 * Two journeys answer what the assistant asks within a chat. In the first, letters are allowed for
 * good and a calendar entry is denied with a reason; asking again shows that only the entry still
 * needs an answer. In the second, three questions are answered in turn, and the app is killed in
 * the middle of the second one. The choice made there and the words typed so far must be back
 * after the restart.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { press } from "./driver/press.ts"

async function ask(app: OskaApp, question: string) {
  const page = await app.window.page()
  await page.getByRole("textbox", { name: "Message" }).fill(question)
  await page.keyboard.press("Enter")
  return page
}

journey(
  "allow one of three letters and remember it; deny the rest with a reason",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await ask(app, "Send the three reminders")
    const letter = page.getByRole("region", { name: "Mail: Send message?" })
    await letter.getByText("ines@strandkiosk.example").waitFor()
    await letter.getByText("can't be taken back").waitFor()
    const entry = page.getByRole("region", { name: "Calendar: Create event?" })
    // This allows more than the one letter: the others pass without a question, so the calendar
    // entry is what comes next.
    await press(letter.getByRole("button", { name: /^Always allow/ }), () => entry.isVisible())
    await entry.getByRole("textbox", { name: "Why not?" }).fill("I keep that in my head")
    await press(entry.getByRole("button", { name: "Deny" }), () => entry.isHidden())
    // Three letters went out and one entry was denied, which makes 3 of 4.
    await page.getByText("3 of 4 are done").first().waitFor()
    await page.getByText("I keep that in my head").first().waitFor()
    await entry.waitFor({ state: "detached" })

    // The first answer must have ended before the next message is sent.
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })
    await ask(app, "Send the reminders again")
    await entry.waitFor()
    // The entry came after the letters the first time, so once it is shown, a question about a
    // letter would have come already.
    expect(await letter.count()).toBe(0)
  }
)

journey("answer three questions, with a dead app between them", async ({ app }) => {
  await app.startSignedIn("--headless")
  const first = await ask(app, "Plan the open day")
  await first.getByRole("region", { name: "Which day suits you best?" }).waitFor()
  const second = first.getByRole("region", { name: "What may people see?" })
  await press(first.getByRole("button", { name: /Sunday, 17 May/ }), () => second.isVisible())
  const farmShop = second.getByRole("button", { name: /Farm shop/ })
  // This press opens no other region, so the state of the button itself tells whether it has
  // counted.
  await press(farmShop, async () => (await farmShop.getAttribute("aria-pressed")) === "true")
  await first.getByRole("textbox", { name: "Message" }).click()
  await first.keyboard.type("and the calves")
  // What the user did last may be lost with a process; what is older is not.
  await first.waitForTimeout(1000)
  await app.kill("main process")

  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await page.getByRole("region", { name: "What may people see?" }).waitFor()
  await expect.poll(() => field.innerText()).toBe("and the calves")
  const shop = page.getByRole("button", { name: /Farm shop/ })
  expect(await shop.getAttribute("aria-pressed")).toBe("true")
  const last = page.getByRole("region", { name: /Who should come/ })
  await press(page.getByRole("button", { name: "Next", exact: true }), () => last.isVisible())
  // The words went with the second question, so the field is empty again for the third.
  await expect.poll(async () => (await field.innerText()).trim()).toBe("")
  // Typed without a click: the field must have the focus by itself after Next.
  await page.keyboard.type("Neighbours")
  await press(last.getByRole("button", { name: "Send answers" }), () => last.isHidden())
  await page.getByRole("cell", { name: "Neighbours" }).waitFor()
  // The choice and the typed words of the second question make one answer, joined by a comma.
  await page.getByRole("cell", { name: "Farm shop, and the calves" }).waitFor()
  await page.getByRole("cell", { name: "Sunday, 17 May" }).waitFor()
  expect((await field.innerText()).trim()).toBe("")
})
