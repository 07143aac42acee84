/*
 * A long journey through editing one slide by mouse and keys: moving an element, deleting it and
 * bringing it back, labelling an arrow, building a table and removing it, drawing a shape, and
 * leaving a text box empty. The parts share the page and the slide, so each has to end in a state
 * the next can start from. The checks compare rounded boxes or counts of elements, mostly by
 * polling, because the slide follows an action with a delay.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("people move, delete and bring back what is on a slide", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  const stage = page.getByRole("region", { name: "Slide 3" })
  const farm = stage.locator("[data-element]", { hasText: "Farm" })
  const placeOf = async () => {
    const box = await farm.boundingBox()
    // Whole pixels, so that small fractions make no difference between two drawings. The result is
    // null while the element is not visible.
    return box && [box.x, box.y, box.width, box.height].map(Math.round)
  }
  const openSlide = async () => {
    await page.getByRole("button", { name: "Slide 3" }).click()
    await farm.waitFor()
  }

  await page.getByRole("textbox").first().fill("Write a canvas: a deck about cheese")
  await page.keyboard.press("Enter")
  await openSlide()
  const [x, y] = (await placeOf()) as [number, number]
  // Beside its text: a press on that would open it.
  await page.mouse.move(x + 6, y + 6)
  await page.mouse.down()
  await page.mouse.move(x + 30, y + 90, { steps: 8 })
  const dropped = await placeOf()
  // The pointer went from y + 6 to y + 90, which is 84 down; the bound of 70 leaves some room.
  expect(dropped![1]).toBeGreaterThan(y + 70)
  await page.mouse.up()
  // The place was measured with the button still held, and letting go must not shift the element.
  await expect.poll(placeOf).toEqual(dropped)
  await page.keyboard.press("Delete")
  await farm.waitFor({ state: "detached" })
  await page.keyboard.press("Control+z")
  await farm.waitFor()
  // Only what is saved outlasts the reload, so this has to come first.
  await page.getByText("Saved", { exact: true }).waitFor()
  await page.reload()
  await page.getByRole("button", { name: "Open beside the chat" }).click()
  await openSlide()
  await expect.poll(placeOf).toEqual(dropped)

  // An arrow of a diagram gets a label, and then that is opened.
  const arrow = (await stage.locator("[data-element]:not(:has(text))").nth(2).boundingBox())!
  const middle = [arrow.x + arrow.width / 2, arrow.y + arrow.height / 2] as const
  const field = page.getByRole("textbox", { name: "Text on the slide" })
  for (const words of ["raw", "raw milk"]) {
    await page.mouse.dblclick(...middle)
    await field.waitFor()
    await page.keyboard.press("End")
    // Types only what the field lacks. The first round finds it empty and types "raw"; the second
    // finds three characters and adds " milk", which works only if the label was opened with its
    // text.
    await page.keyboard.type(words.slice((await field.inputValue()).length))
    await page.keyboard.press("Escape")
    await stage.locator("tspan", { hasText: words }).waitFor({ state: "attached" })
  }

  await page.getByRole("button", { name: "Insert", exact: true }).click()
  await page.getByRole("menuitem", { name: "Table" }).press("ArrowRight")
  await page.getByRole("menuitem", { name: "3 columns, 3 rows" }).press("Enter")
  await page.keyboard.press("Enter")
  const rows = page.getByTitle(/^Select row/)
  // Counted from 0, so this is the third row: the whole table is there before typing begins.
  await rows.nth(2).waitFor()
  await page.keyboard.press("Enter")
  await page.keyboard.type("Cheese")
  await page.keyboard.press("Tab")
  await page.keyboard.type("Wheels")
  await page.keyboard.press("Escape")
  await stage.locator("tspan", { hasText: "Wheels" }).waitFor({ state: "attached" })
  // Delete takes the row that is selected, and not the table.
  await rows.nth(1).click()
  await page.keyboard.press("Delete")
  // Three rows less one. Had the table gone as a whole, the count would be 0.
  await expect.poll(() => rows.count()).toBe(2)
  // So does the menu, by either button of the mouse and by keys.
  await rows.nth(1).click({ button: "right" })
  await page.getByRole("menuitem", { name: "Insert a row below" }).click()
  await expect.poll(() => rows.count()).toBe(3)
  await rows.nth(1).click()
  // Opens the menu by keys for the row that was selected by the click before.
  await page.keyboard.press("Shift+F10")
  await page.getByRole("menuitem", { name: "Delete row" }).click()
  await expect.poll(() => rows.count()).toBe(2)
  // With force, Playwright leaves out its checks, such as whether something else lies over the
  // text.
  await stage.locator("tspan", { hasText: "Wheels" }).click({ force: true })
  await field.waitFor()
  await page.getByTitle("Select the table").click()
  await page.keyboard.press("Delete")
  await expect.poll(() => rows.count()).toBe(0)

  // Keys that follow are for what was drawn.
  const drawn = await stage.locator("svg [data-element]").count()
  await page.getByRole("button", { name: "Insert", exact: true }).click()
  await page.getByRole("menuitem", { name: "Shape" }).press("ArrowRight")
  await page.getByRole("menuitem", { name: "Rectangle", exact: true }).click()
  await stage.click({ position: { x: 60, y: 60 } })
  await expect.poll(() => stage.locator("svg [data-element]").count()).toBe(drawn + 1)
  // Nothing is clicked in between, so the new shape must be selected by itself for this key to
  // remove it.
  await page.keyboard.press("Delete")
  await expect.poll(() => stage.locator("svg [data-element]").count()).toBe(drawn)

  // A text box that nobody writes into goes when they turn to something else.
  const elements = stage.locator("svg [data-element]")
  const before = await elements.count()
  await page.getByRole("button", { name: "Insert", exact: true }).click()
  await page.getByRole("menuitem", { name: "Text box" }).press("Enter")
  await page.keyboard.press("Enter")
  await field.waitFor()
  await expect.poll(() => elements.count()).toBe(before + 1)
  await page.getByRole("textbox", { name: "Message" }).click()
  await expect.poll(() => elements.count()).toBe(before)
})
