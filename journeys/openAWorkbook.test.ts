/*
 * Takes a workbook made in a chat through editing, comments, reopening, an Excel download and a
 * share link. The local select helper carries the journey: it clicks a cell in column B by
 * position and waits until the status names that cell with its value. The steps build on each
 * other, since the values reached by typing and by comments are what the reopened grid, the file
 * and the shared page are checked for.
 */
import { unzipSync, strFromU8 } from "fflate"
import { readFileSync } from "node:fs"
import { join } from "node:path"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

journey("people change a workbook, find it changed and give it away", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.getByRole("textbox").first().fill("Write a canvas: a workbook")
  await page.keyboard.press("Enter")
  const grid = page.getByRole("application", { name: "Cells of the spreadsheet" })
  const canvas = grid.locator('canvas[id^="univer-sheet"]')
  const cell = grid.getByRole("status").first()
  const rowHeight = 20
  // Cells are painted on a canvas, so they are found by position. Row 0 would be the header, and
  // row 2 is clicked at 12 + 2 * 20 = 52. A busy grid is waited out first.
  const select = async (row: number, text: string) => {
    await expect.poll(() => grid.getAttribute("aria-busy")).toBe("false")
    await canvas.click({ position: { x: 120, y: 12 + row * rowHeight } })
    await cell.getByText(text, { exact: true }).waitFor()
  }
  await canvas.waitFor()
  await select(2, "B2 412")
  // The grid takes no key in its first second.
  await expect
    .poll(
      async () => {
        // Each try types anew, and the click goes back to B2 to read it, as Enter may have moved
        // the selection.
        await page.keyboard.type("99")
        await page.keyboard.press("Enter")
        await canvas.click({ position: { x: 120, y: 12 + 2 * rowHeight } })
        return cell.textContent()
      },
      { timeout: 10_000, interval: 500 }
    )
    .toBe("B2 99")
  await select(5, "B5 897")
  const chart = grid.getByRole("group", { name: "Wheels by cheese" })
  await chart.getByRole("cell", { name: "99" }).waitFor({ state: "attached" })
  await page.getByText("Saved", { exact: true }).waitFor()

  await page.keyboard.press("ControlOrMeta+Alt+m")
  await page.getByRole("textbox", { name: "Comment" }).fill("We have counted 900 by now")
  await page.keyboard.press("Enter")
  await grid.getByRole("button", { name: /^Comment 1 on Stock!B5: We have/ }).waitFor()
  await select(3, "B3 268")
  await grid.getByRole("button", { name: "Comment", exact: true }).click()
  await page.getByRole("textbox", { name: "Comment" }).fill("Make it 300")
  await page.keyboard.press("ControlOrMeta+Enter")
  await page.getByText("3 of 3").waitFor()

  await page.getByRole("button", { name: "Close", exact: true }).click()
  await grid.waitFor({ state: "detached" })
  await page.getByRole("button", { name: "Open beside the chat" }).last().click()
  // It opens where it was left.
  await cell.getByText("B3 300", { exact: true }).waitFor()
  // Typing changed B2 alone. B3 went from 268 to 300 and B5 from 897 to 900 through the comments.
  await select(2, "B2 99")
  await select(3, "B3 300")
  await select(5, "B5 900")
  await page.getByRole("button", { name: "Download as Excel" }).click()
  await page.getByText("is in your downloads").waitFor()
  const file = readFileSync(join(app.environment["HOME"]!, "Downloads", "Stock.xlsx"))
  // An xlsx file is a zip archive, with the cells of a sheet as XML in it.
  const sheet = strFromU8(unzipSync(file)["xl/worksheets/sheet1.xml"]!)
  expect(sheet).toContain("<v>99</v>")

  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("button", { name: "Create a link" }).click()
  const link = await page.getByRole("textbox", { name: "Link to the document" }).inputValue()
  // Just the path of the link is kept, and put on the origin the page already has.
  await page.goto(new URL(new URL(link).pathname, page.url()).href)
  await select(2, "B2 99")
  // The newline is typed as Enter. B2 still has to read 99 afterwards, so a shared workbook takes
  // no edits.
  await page.keyboard.type("7\n")
  await select(2, "B2 99")
  // From the cell above the chart the keys lead to it, and out below.
  await select(6, "B6")
  for (const shown of ["Wheels by cheese", "B21"]) {
    await page.keyboard.press("ArrowDown")
    await cell.getByText(shown, { exact: true }).waitFor()
  }
})
