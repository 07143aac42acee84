import { expect } from "vitest"
import { chooseToEdit } from "./driver/chooseToEdit.ts"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

journey("open the settings from the menu, by keys alone", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const isMenuOpen = () => page.evaluate(`document.querySelector(":popover-open") !== null`)
  const composer = page.getByRole("textbox").first()
  await composer.fill("half a question")
  const openMenu = async () => {
    if (!(await isMenuOpen())) await page.keyboard.press("Alt")
    return isMenuOpen()
  }
  await expect.poll(openMenu).toBe(true)
  for (const key of ["f", "s", "Enter"]) await page.keyboard.press(key)
  await page.getByRole("dialog", { name: "Settings" }).waitFor()
  await page.keyboard.press("Escape")
  expect(await composer.innerText()).toContain("half a question")
})

async function openDocument(app: OskaApp, kind: string) {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1500, height: 900 })
  await page.getByRole("textbox").first().fill(`Write a canvas: a ${kind}`)
  await page.keyboard.press("Enter")
  await page.getByRole("log").getByText("Select a passage").waitFor()
  const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
  return { page, clipboard, choose: chooseToEdit.bind(null, page) }
}

journey("edit a slide with the menu, its text and what lies on it", async ({ app }) => {
  const { page, clipboard, choose } = await openDocument(app, "deck")
  const texts = page.getByRole("region", { name: "Slide 1" }).locator("tspan")
  const field = page.getByRole("textbox", { name: "Text on the slide" })
  // What is pressed lies over the drawn slide.
  await texts.filter({ hasText: "Tidewater" }).click({ force: true })
  await choose("Select all")
  for (const [entry, text] of [
    ["Cut", ""],
    ["Undo", "Tidewater Dairy"],
    ["Redo", ""],
    ["Paste", "Tidewater Dairy"]
  ] as const) {
    await choose(entry)
    await expect.poll(() => field.inputValue()).toBe(text)
  }

  await page.keyboard.press("Escape")
  await choose("Select all")
  await choose("Copy")
  await expect.poll(clipboard).toBe("Tidewater Dairy\nThree cheeses, one harbour")
  for (const [entry, count] of [
    ["Paste", 4],
    ["Undo", 2],
    ["Redo", 4]
  ] as const) {
    await choose(entry)
    await expect.poll(() => texts.count()).toBe(count)
  }
  await choose("Select all")
  await choose("Cut")
  await expect.poll(() => texts.count()).toBe(0)
})

journey("edit a workbook with the menu, its cells and what is written in one", async ({ app }) => {
  const { page, clipboard, choose } = await openDocument(app, "workbook")
  const grid = page.getByRole("application", { name: "Cells of the spreadsheet" })
  const cell = grid.getByRole("status").first()
  const select = async (row: number, text: string) => {
    await expect.poll(() => grid.getAttribute("aria-busy")).toBe("false")
    const position = { x: 120, y: 12 + row * 20 }
    await grid.locator('canvas[id^="univer-sheet"]').click({ position })
    await cell.getByText(text, { exact: true }).waitFor()
  }
  await select(2, "B2 412")
  // The grid takes no key in its first second.
  await expect
    .poll(async () => {
      await choose("Copy")
      return clipboard()
    })
    .toBe("412")
  await select(3, "B3 268")
  await choose("Paste")
  await cell.getByText("B3 412", { exact: true }).waitFor()
  await choose("Undo")
  await cell.getByText("B3 268", { exact: true }).waitFor()
  await choose("Redo")
  await cell.getByText("B3 412", { exact: true }).waitFor()
  await choose("Cut")
  await select(4, "B4 530")
  await choose("Paste")
  await cell.getByText("B4 412", { exact: true }).waitFor()
  await choose("Select all")
  await choose("Copy")
  await expect.poll(clipboard).toMatch(/^Cheese\tWheels/)

  await select(2, "B2 412")
  await page.keyboard.type("soft")
  await choose("Select all")
  await choose("Cut")
  await expect.poll(clipboard).toBe("soft")
  await page.keyboard.type("very ")
  await choose("Paste")
  await choose("Paste")
  await choose("Undo")
  await page.keyboard.press("Enter")
  await select(2, "B2 very soft")
})

journey("edit a report with the menu", async ({ app }) => {
  const { page, clipboard, choose } = await openDocument(app, "report")
  const report = page.getByRole("textbox", { name: "The year at the dairy" })
  await report.getByText("We made").click()
  const text = await report.innerText()
  await choose("Select all")
  await choose("Copy")
  await expect.poll(clipboard).toContain("We made")
  await choose("Cut")
  await expect.poll(() => report.innerText()).not.toContain("We made")
  await choose("Undo")
  await expect.poll(() => report.innerText()).toBe(text)
  await choose("Redo")
  await expect.poll(() => report.innerText()).not.toContain("We made")
  await choose("Paste")
  await expect.poll(() => report.innerText()).toBe(text)
})
