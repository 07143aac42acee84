import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { press } from "./driver/press.ts"

journey(
  "always allow a website in a chat: agents open it without a question, and no other",
  async ({ app }) => {
    const folder = makeRepository(app)
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1400, height: 860 })
    await page.getByRole("textbox", { name: "Message" }).fill("Show me the page of the market")
    await page.keyboard.press("Enter")
    const always = page.getByRole("button", { name: /^Always allow/ })
    await press(always, () => always.isHidden())
    await page.getByText("Look for stall 12.").first().waitFor()

    await chooseFolder(page, folder)
    await page.keyboard.type("Open https://stranger.example/ beside me")
    await page.keyboard.press("Enter")
    const question = page.getByRole("region", { name: /^stranger.example/ })
    await press(question.getByRole("button", { name: "Deny" }), () => question.isHidden())
    await page.getByText("You didn't allow this.").last().waitFor()

    await page.getByRole("textbox", { name: "Message" }).click()
    await page.keyboard.type("Open https://orchard-market.example/prices beside me")
    await page.keyboard.press("Enter")
    const address = page.getByRole("textbox", { name: "Address or search" })
    await expect.poll(() => address.inputValue()).toBe("https://orchard-market.example/prices")
  }
)
