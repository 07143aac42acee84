/*
 * Uses the controls inside an answer, leaves the chat and returns, and then sends a message whose
 * answer depends on what was chosen. This shows that a choice outlives its page and reaches the
 * assistant.
 */
import { journey } from "./driver/journey.ts"

journey(
  "choose in an answer's interface, find the choice again, and have it carried out",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    const ask = async (question: string) => {
      await page.getByRole("textbox", { name: "Message" }).fill(question)
      await page.keyboard.press("Enter")
    }
    await ask("Help me to put a cheese box together")
    const brunost = page.getByRole("checkbox", { name: "Brunost" })
    // Nobody can choose before the answer is complete.
    await brunost.click()
    await page.getByRole("slider", { name: "Guests" }).press("ArrowRight")

    await page.goBack()
    // Makes sure that the old checkbox is gone, so the one found next was built anew.
    await brunost.waitFor({ state: "detached" })
    await page.goForward()
    await page.getByRole("checkbox", { name: "Brunost", checked: true }).waitFor()

    const chart = page.getByRole("application", { name: "Price of 100 g" })
    await chart.scrollIntoViewIfNeeded()
    await chart.locator("canvas").waitFor()

    await ask("Please pack it")
    const answers = page.getByRole("article", { name: "Assistant" })
    await answers.getByText("For 7 guests I'd pack:").last().waitFor()
    // 630 g for 7 guests are 90 g each, so both the cheese and the moved slider have to have
    // arrived.
    await answers.getByText("Brunost: 630 g").last().waitFor()
  }
)
