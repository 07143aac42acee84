/*
 * One long journey takes a single deck of three slides through copying, pasting, undoing, moving
 * and sorting, mostly by keys. Each step starts from the order, focus and clipboard that the step
 * before has left, so steps can't be moved or dropped singly. The slide rail is the measure: its
 * titles are read again and again until they stand in the expected order. At the end, the events
 * that reached the cloud and the saved state are checked too.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("people copy what is on a slide, and copy and sort the slides", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  const rail = page.getByRole("list", { name: "Slides", exact: true })
  const slides = rail.getByRole("button", { name: /^Slide \d+$/ })
  const titles = async () => {
    const texts = await slides.allTextContents()
    // Each slide is cut down to the one phrase that tells it apart: "1 Tidewater Dairy" becomes
    // "Tidewater". A slide with none of the phrases gives undefined, which fails the comparison.
    return texts.map((text) => /Tidewater|What we made|From milk/.exec(text)?.[0])
  }
  const clipboard = () => page.evaluate(() => navigator.clipboard.readText())

  await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
  await page.keyboard.press("Enter")
  const title = page
    .getByRole("region", { name: "Slide 1" })
    .locator("tspan", { hasText: "Tidewater" })
  // What is pressed lies over the drawn slide.
  await title.click({ force: true })
  await page.keyboard.press("Escape")
  await page.keyboard.press("Control+c")
  // The clipboard is written some time after the key, and the paste below needs it filled.
  await expect.poll(clipboard).toBe("Tidewater Dairy")
  await page.keyboard.press("Control+v")
  // Only titles on the first slide count: the paste makes two of one, and the cut leaves one
  // again.
  await expect.poll(() => title.count()).toBe(2)
  await page.keyboard.press("Control+x")
  await expect.poll(() => title.count()).toBe(1)

  await expect.poll(titles).toEqual(["Tidewater", "What we made", "From milk"])
  const number = (await rail.getByText("1", { exact: true }).first().boundingBox())!
  const letters = (await slides.first().getByText("Tidewater").first().boundingBox())!
  // The number must end before the title begins. A number at 10 that is 8 wide ends at 18, so the
  // letters may start at 18 but not at 17.
  expect(number.x + number.width).toBeLessThanOrEqual(letters.x)
  // The focus is still beside the slide, and then on what was pasted there.
  await slides.nth(1).click()
  // The clipboard still holds the title that was cut from the first slide.
  await page.keyboard.press("Control+v")
  // This goes by position, and each poll reads whatever slide is second at that moment.
  const second = () => slides.nth(1).textContent()
  await expect.poll(second).toContain("Tidewater")
  await page.keyboard.press("Delete")
  await expect.poll(second).not.toContain("Tidewater")
  // Whoever takes a step back sees what it does.
  await slides.nth(2).click()
  await page.keyboard.press("Control+z")
  await page.getByRole("region", { name: "Slide 2" }).waitFor()
  await expect.poll(second).toContain("Tidewater")
  // The first step back undid the deletion, and this one undoes the paste.
  await page.keyboard.press("Control+z")
  await expect.poll(second).not.toContain("Tidewater")

  // A press on a tool takes the keys away from the message.
  await page.getByRole("textbox", { name: "Message" }).fill("Thank you")
  await page.getByRole("button", { name: "Duplicate slide" }).click()
  await page.getByRole("region", { name: "Slide 3" }).waitFor()
  // The copy must be there before the step back, or the keys would undo an earlier change. The
  // deck goes from four slides to three, and the view returns to the second.
  await page.keyboard.press("Control+z")
  await expect.poll(() => slides.count()).toBe(3)
  await page.getByRole("region", { name: "Slide 2" }).waitFor()

  await slides.nth(1).click()
  await page.keyboard.press("Control+x")
  await expect.poll(titles).toEqual(["Tidewater", "From milk"])
  await page.keyboard.press("Control+v")
  // The paste lands behind "From milk", so after the cut that slide was the current one.
  await expect.poll(titles).toEqual(["Tidewater", "From milk", "What we made"])
  // The slide that goes takes the focus along, and the next key still reaches the deck.
  await page.keyboard.press("Control+z")
  await expect.poll(titles).toEqual(["Tidewater", "From milk"])
  await page.keyboard.press("Control+y")
  await expect.poll(titles).toEqual(["Tidewater", "From milk", "What we made"])
  // The slide just restored is the one that moves: from third to second, then to first.
  await page.keyboard.press("Control+ArrowLeft")
  await page.keyboard.press("Control+ArrowLeft")
  await expect.poll(titles).toEqual(["What we made", "Tidewater", "From milk"])

  const from = (await slides.first().boundingBox())!
  const to = (await slides.last().boundingBox())!
  await page.mouse.move(from.x + 20, from.y + 20)
  await page.mouse.down()
  // The pointer goes there in eight moves instead of one jump, so the page sees a drag under way.
  // The first slide is let go over the last and ends up behind it.
  await page.mouse.move(to.x + 30, to.y + 20, { steps: 8 })
  await page.mouse.up()
  await expect.poll(titles).toEqual(["Tidewater", "From milk", "What we made"])

  // Two in a row: the second doesn't wait until the first lies there.
  const pictures = page.getByRole("region", { name: /^Slide \d+$/ }).locator("[data-element] image")
  // The deck may have pictures already, so later counts are taken relative to this one.
  const pictureCount = await pictures.count()
  await page.evaluate(async () => {
    // Noise makes a large file, which takes its time.
    const noise = new ImageData(1200, 900)
    // The array has four bytes for each pixel, 1200 × 900 × 4 = 4,320,000, and it clamps, so a
    // value just below 256 is stored as 255. Random bytes hardly compress.
    for (let at = 0; at < noise.data.length; at += 1) noise.data[at] = Math.random() * 256
    const canvas = new OffscreenCanvas(1200, 900)
    canvas.getContext("2d")!.putImageData(noise, 0, 0)
    const type = "image/png"
    const blob = await canvas.convertToBlob({ type })
    await navigator.clipboard.write([new ClipboardItem({ [type]: blob })])
  })
  await page.keyboard.press("Control+v")
  await page.keyboard.press("Control+v")
  await expect.poll(() => pictures.count()).toBe(pictureCount + 2)
  // Each picture is a step of its own, so two steps back are needed to remove both.
  await page.keyboard.press("Control+z")
  await page.keyboard.press("Control+z")
  await expect.poll(() => pictures.count()).toBe(pictureCount)

  await page.getByRole("button", { name: "All slides" }).click()
  const cards = page.getByRole("list", { name: "All slides" }).getByRole("button")
  await cards.nth(1).click()
  // Shift extends the selection to both cards, "From milk" and "What we made". They move left
  // together, past "Tidewater".
  await cards.nth(2).click({ modifiers: ["Shift"] })
  await page.keyboard.press("Control+ArrowLeft")
  await page.getByRole("button", { name: "Done" }).click()
  // The list lies outside the function, so what one poll has read still counts in the next.
  const actions: string[] = []
  const readActions = async () => {
    for (const arrived of await cloud.arrived()) {
      // Other events don't match, give undefined and are passed over.
      const action = /^EVENT canva\.presentation\.action .*"action":"(\w+)"/.exec(arrived)?.[1]
      if (action) actions.push(action)
    }
    return actions
  }
  await expect
    .poll(readActions)
    .toEqual(["image_inserted", "image_inserted", "slide_sorter_opened", "slide_sorter_closed"])
  await expect.poll(titles).toEqual(["From milk", "What we made", "Tidewater"])
  await page.getByText("Saved", { exact: true }).waitFor()
})
