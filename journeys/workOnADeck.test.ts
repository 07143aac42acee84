/*
 * Types into the title of a drawn slide with real keys while saves get lost, the app is killed or
 * the assistant rewrites the deck. In both journeys a chat message brings the deck first; a press
 * on a drawn word then opens a text field over it. The first follows the label between “Saved” and
 * “Not saved yet” and looks for the title after a new start. The second holds the cloud back, so
 * that a sentence begun before the new deck ends after it.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey(
  "people type into the slides that an answer brought, and find them so after a kill",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1500, height: 900 })
    // Locators look for their element at each use, so they can be made before there is a slide.
    const stage = page.getByRole("region", { name: "Slide 1" })
    const field = page.getByRole("textbox", { name: "Text on the slide" })
    const openTitle = async () => {
      // What is pressed lies over the drawn slide.
      await stage.locator("tspan", { hasText: "Tidewater" }).click({ force: true })
      // Keys pressed before the field is there would go elsewhere.
      await field.waitFor()
    }

    await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
    await page.keyboard.press("Enter")
    await stage.waitFor()
    await openTitle()
    await page.keyboard.press("Home")
    await page.keyboard.type("Our ")
    await page.keyboard.press("End")
    // insertText puts the words in at one go, without single key presses. One Control+z therefore
    // takes back the whole piece, emoji included, and leaves “Our ” standing.
    await page.keyboard.insertText(" für 😀")
    await page.keyboard.press("Control+z")
    await page.keyboard.type(" in May")
    expect(await field.inputValue()).toBe("Our Tidewater Dairy in May")
    await page.keyboard.press("Escape")
    await page.getByText("Saved", { exact: true }).waitFor()

    // The service has taken a save, and nobody has heard of it: that is no change by somebody else.
    const cloud = await app.cloud()
    // Set after the first save has gone through, so that the comma's save is the one to be lost.
    await cloud.disturb({ path: "canva.update", isLost: true })
    await openTitle()
    await page.keyboard.press("End")
    await page.keyboard.type(",")
    await page.keyboard.press("Escape")
    await page.getByText("Not saved yet").waitFor()
    await cloud.disturb({})
    await page.getByText("Saved", { exact: true }).waitFor()
    await openTitle()
    await page.keyboard.press("End")
    await page.keyboard.press("Backspace")
    await page.keyboard.press("Escape")
    // Awaited first, because the “Saved” of the save before could still be showing and would be
    // met at once.
    await page.getByText("Saving…").waitFor()
    await page.getByText("Saved", { exact: true }).waitFor()

    // The same editor goes on with the version that the save has made.
    await openTitle()
    await page.keyboard.press("End")
    await page.keyboard.type("!")
    // The field isn't left with Escape this time. The kill finds it open, and this pause is the
    // time in which “!” can be stored.
    await page.waitForTimeout(1500)
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const again = await app.window.page()
    await again.setViewportSize({ width: 1500, height: 900 })
    await again.getByRole("link", { name: "Documents", exact: true }).click()
    await again.getByRole("button", { name: "Open beside the chat" }).click()
    // “Tidewater Dairy” has got “Our ” before it and “ in May” behind it; the comma came and went,
    // and “!” was last. For “attached” the text has to be in the page, not in sight.
    await again
      .getByRole("region", { name: "Slide 1" })
      .locator("tspan", { hasText: "Our Tidewater Dairy in May!" })
      .waitFor({ state: "attached" })
    await again.getByText("Saved", { exact: true }).waitFor()
  }
)

journey(
  "people end their sentence on a slide while the assistant writes the deck anew",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    await cloud.answerAtOnce()
    const page = await app.window.page()
    await page.setViewportSize({ width: 1500, height: 900 })
    const message = page.getByRole("textbox", { name: "Message" })
    const stage = page.getByRole("region", { name: "Slide 1" })
    const words = "Tidewater Dairy in May, and in June"
    await message.fill("Write a canvas: a deck about cheese")
    await page.keyboard.press("Enter")
    await stage.waitFor()
    // The first answer has to be over, so that the stop button awaited below belongs to the
    // second.
    await page.getByRole("button", { name: "Stop the answer" }).waitFor({ state: "hidden" })

    // Holds the second answer until goOn(), which comes in the middle of the sentence.
    await cloud.hold()
    await message.fill("Make it better")
    await page.keyboard.press("Enter")
    await page.getByRole("button", { name: "Stop the answer" }).waitFor()
    await stage.locator("tspan", { hasText: "Tidewater" }).click({ force: true })
    await page.keyboard.press("End")
    await page.keyboard.type(" in May,", { delay: 40 })
    await cloud.goOn()
    // Twelve characters at 100 ms take over a second, in which the new deck can arrive.
    await page.keyboard.type(" and in June", { delay: 100 })
    expect(await page.getByRole("textbox", { name: "Text on the slide" }).inputValue()).toBe(words)
    // The field has kept the words; the slide that this button leads back to has to be drawn with
    // them too.
    await page.getByRole("button", { name: "Go back to it" }).click()
    await stage.locator("tspan", { hasText: words }).waitFor({ state: "attached" })
  }
)
