/*
 * Builds two libraries through the interface, one from dropped files and web pages and one from an
 * indexed website, then shares the second and asks a question about it. It is one long session in
 * which each part needs what came before: the question can only pick a library that has been
 * indexed. The drop helper makes the files inside the page, so none of them has to exist on the
 * disk.
 */
import type { Locator, Page } from "playwright"
import { journey } from "./driver/journey.ts"

journey("fill a library with files and a website, share it, and ask about it", async ({ app }) => {
  await app.startSignedIn("--headless")
  await (await app.cloud()).answerAtOnce()
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 1000 })
  await page.getByRole("button", { name: /Account of Nora/ }).click()
  await page.getByRole("link", { name: "Libraries" }).click()

  await page.getByRole("button", { name: "New library" }).click()
  // A locator is looked up anew at each use, so this one also serves the later dialogs for web
  // pages and for sharing. It counts on one dialog being open at a time.
  const dialog = page.getByRole("dialog")
  await dialog.getByLabel("Name").fill("Ferries")
  await dialog.getByText(/up to 100 MB each/).waitFor()
  // Seven of these ten files are good: copy.txt repeats the text of pier 1.txt, empty.txt holds
  // nothing, and timetable.pdf is not a PDF. With the two web pages added later that makes nine
  // entries, and below the table's head the last of them is row nth(9).
  await drop(page, dialog.getByText("Drop files here, or"), {
    ...Object.fromEntries(
      [1, 2, 3, 4, 5, 6, 7].map((pier) => [`pier ${pier}.txt`, `Pier ${pier}`])
    ),
    "copy.txt": "Pier 1",
    "empty.txt": "",
    "timetable.pdf": "no PDF at all"
  })
  const rowOf = (name: string) => dialog.getByRole("listitem").filter({ hasText: name })
  await rowOf("copy.txt").getByText("Already in the library").waitFor()
  await rowOf("empty.txt").getByText("Empty", { exact: true }).waitFor()
  await rowOf("timetable.pdf").getByText("Damaged, or not what its name says").waitFor()
  await dialog.getByRole("button", { name: "Create library" }).click()

  await page.getByRole("button", { name: "More actions" }).click()
  await page.getByRole("menuitem", { name: "Add web pages" }).click()
  await page.getByRole("textbox", { name: "Address 1" }).fill("harbourmarket.example/opening-hours")
  await page.getByRole("button", { name: "Add another" }).click()
  await page.getByRole("textbox", { name: "Address 2" }).fill("harbourmarket.example/getting-here")
  await page.getByRole("button", { name: "Add to the library" }).click()
  // nth counts from zero, so this waits for the second mark: both pages are in before the dialog
  // is left.
  await dialog.getByRole("img", { name: "Added" }).nth(1).waitFor()
  await dialog.getByRole("button", { name: "Done" }).click()
  // The head of the table is a row, too.
  await page.getByRole("row").nth(9).waitFor()

  await page.getByRole("link", { name: "Libraries" }).click()
  await page.getByRole("button", { name: "Index a website" }).click()
  await page.getByLabel("Website").fill("harbourmarket.example")
  await page.getByLabel("Name of the library").fill("Harbour market")
  // The rule has to be saved before the indexing starts, since a page left out by it is expected
  // further down.
  await page.getByRole("button", { name: "Add a rule" }).click()
  await page.getByLabel("Text").fill("/rules")
  await page.getByRole("button", { name: "Save rule" }).click()
  await page.getByRole("button", { name: "Index the website" }).click()
  await page.getByText("Indexed", { exact: true }).nth(2).waitFor()
  await page.getByText("Left out by a rule").first().waitFor()

  await page.getByRole("button", { name: "Share", exact: true }).click()
  await page.getByRole("combobox", { name: "Access of the workspace" }).click()
  await page.getByRole("option", { name: "Has access" }).click()
  // Opening a library to the whole workspace has to be confirmed in a dialog of its own, which has
  // another role and so is not found by the locator above.
  await page.getByRole("alertdialog").getByRole("button", { name: "Share" }).click()
  await page.getByRole("combobox", { name: "What everyone may do" }).waitFor()
  await dialog.getByRole("button", { name: "Close" }).click()

  await page.getByRole("button", { name: /New chat/ }).click()
  await page.getByRole("button", { name: "Tools" }).click()
  await page.getByText("Libraries", { exact: true }).last().click()
  await page.getByRole("option", { name: "Harbour market" }).click()
  // No field is clicked first: after the library is chosen, the focus has to be where the question
  // is written.
  await page.keyboard.type(" What does a stall cost?")
  await page.keyboard.press("Enter")
  await page
    .getByText(/A stall costs 45 euros a day/)
    .first()
    .waitFor()
  // The link that comes with the answer opens a dialog of the same name, which has to bear out the
  // price.
  await page.getByRole("link", { name: "What a stall costs" }).first().click()
  await page.getByRole("dialog", { name: "What a stall costs" }).getByText("45 euros").waitFor()
})

/** Drops files as a file manager would. */
async function drop(
  page: Page,
  target: Locator,
  files: Readonly<Record<string, string>>
): Promise<void> {
  // A DataTransfer exists only in the browser, so names and texts are sent there and the files
  // made from them. The handle lets the event below carry that same object.
  const dataTransfer = await page.evaluateHandle((files) => {
    const data = new DataTransfer()
    for (const [name, text] of Object.entries(files)) data.items.add(new File([text], name))
    return data
  }, files)
  await target.dispatchEvent("drop", { dataTransfer })
}
