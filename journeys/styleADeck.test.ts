import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey(
  "people give shapes their look, and tell the assistant what else to change",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1500, height: 900 })
    const stage = page.getByRole("region", { name: "Slide 3", exact: true })
    const farm = stage.locator("[data-element]", { hasText: "Farm" })
    const tools = page.getByRole("toolbar", { name: "Tools" })
    const notes = page.getByRole("textbox", { name: "Notes for the speaker" })
    const openSlide = async () => {
      await page.getByRole("button", { name: "Slide 3", exact: true }).click()
      await farm.waitFor()
    }
    const fill = () => farm.locator("[data-geometry]").getAttribute("fill")

    await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
    await page.keyboard.press("Enter")
    await openSlide()
    const before = await fill()
    // Beside its text: a press on that would open it.
    await farm.click({ position: { x: 6, y: 6 }, force: true })
    await tools.getByRole("button", { name: "Fill colour" }).click()
    await page.getByRole("textbox", { name: "Colour code" }).fill("#123456")
    await page.getByRole("button", { name: "Accent 2" }).hover()
    await expect.poll(fill).not.toBe("#123456")
    await page.getByRole("textbox", { name: "Colour code" }).hover()
    await expect.poll(fill).toBe("#123456")
    await page.getByRole("button", { name: "Accent 2" }).click()
    // Before that it is only tried.
    await tools.getByRole("button", { name: "Undo", disabled: false }).waitFor()
    const colored = await fill()
    await page.keyboard.press("Control+z")
    await expect.poll(fill).toBe(before)
    await page.keyboard.press("Control+y")
    await expect.poll(fill).toBe(colored)
    // Only typed when somebody presses elsewhere, the size is for the word that was selected until then.
    const title = stage.locator("[data-element]", { hasText: "From" }).locator("tspan")
    await title.first().dblclick({ force: true, position: { x: 4, y: 8 } })
    await tools.getByRole("combobox", { name: "Text size" }).fill("60")
    await stage.click({ position: { x: 5, y: 5 } })
    const sizes = () => title.evaluateAll((all) => all.map((one) => getComputedStyle(one).fontSize))
    await expect.poll(sizes).toEqual(["80px", "53.33px"])
    // Enter ends the colour's code, and not the word that gets the colour.
    await title.first().dblclick({ force: true, position: { x: 4, y: 8 } })
    await tools.getByRole("button", { name: "Text colour" }).click()
    await page.getByRole("textbox", { name: "Colour code" }).fill("#654321")
    await page.keyboard.press("Enter")
    await expect.poll(() => title.first().getAttribute("fill")).toBe("#654321")
    expect(await title.first().textContent()).toBe("From")
    await page.getByRole("button", { name: "Notes" }).click()
    await notes.fill("Say where the milk comes from")
    await page.getByText("Saved", { exact: true }).waitFor()

    await page.reload()
    await page.getByRole("button", { name: "Open beside the chat" }).click()
    await openSlide()
    expect(await fill()).toBe(colored)
    await page.getByRole("button", { name: "Notes" }).click()
    expect(await notes.inputValue()).toBe("Say where the milk comes from")

    await farm.click({ position: { x: 6, y: 6 }, force: true })
    await tools.getByRole("button", { name: "Comment" }).click()
    await page.getByRole("textbox", { name: "Comment" }).fill("Say which farm")
    const sent = page.waitForRequest(
      (request) => request.postData()?.includes("Say which farm") ?? false
    )
    await page.keyboard.press("Control+Enter")
    const body = (await sent).postData()!
    expect(body).toContain('"slideNumber":3')
    expect(body).toContain('"text":"Farm"')
    expect(body).toContain('"canvaVersion":2')
  }
)
