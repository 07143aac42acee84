/*
 * Edits files beside a session and compares what the page shows with what lies on the disk. Each
 * journey begins with openFiles, which makes the repository before the app starts and sends a
 * first message before it opens the files. Because a save comes some time after the typing, holds
 * polls the disk instead of reading it once. The journeys go through a conflict that outlives a
 * kill, a document and a table, and a change of user.
 */
import { appendFileSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { chooseFolder } from "./driver/chooseFolder.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

/** A session of a folder with two files, and the folder open beside it. */
async function openFiles(app: OskaApp) {
  const folder = makeRepository(app)
  mkdirSync(join(folder, "src"))
  // The CRLF line ends matter: later checks compare the whole content, so an editor that turned
  // them into LF would fail.
  writeFileSync(
    join(folder, "src/orders.ts"),
    "export const limit = 12\r\nexport const cut = 3\r\n"
  )
  await app.startSignedIn("--headless")
  const page = await openPage(app)
  await chooseFolder(page, folder)
  await page.keyboard.type("Hello")
  await page.keyboard.press("Enter")
  await page.getByRole("button", { name: "Files", exact: true }).click()
  return { page, at: (path: string) => join(folder, path) }
}

async function openPage(app: OskaApp): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1800, height: 900 })
  return page
}

const search = (page: Page) => page.getByRole("searchbox", { name: "Search files" })
const row = (page: Page, path: string) => page.locator(`[data-item-path="${path}"]`)
const textOf = (page: Page, name: string) => page.getByRole("textbox", { name: `Text of ${name}` })
/**
 * Reads the file anew at each poll, for up to 20 seconds. A read that throws, as for a file that
 * is not back yet, is tried again too.
 */
const holds = (path: string) => expect.poll(() => readFileSync(path, "utf8"), { timeout: 20_000 })

journey(
  "edit a file beside the agent, over a kill: both versions wait for a choice",
  async ({ app }) => {
    const { page, at } = await openFiles(app)
    await search(page).fill("orders")
    await row(page, "src/orders.ts").click()
    await textOf(page, "orders.ts").waitFor()
    // Unlike the search above, this one leads to a line within the file, and its capitals still
    // find the lower-case cut.
    await search(page).fill("?CUT")
    await page.getByRole("button", { name: /const cut/ }).click()
    // The match is selected, and what is typed takes its place.
    await page.locator(".selected-text").waitFor()
    await textOf(page, "orders.ts").focus()
    await page.keyboard.type("close")
    const edited = "export const limit = 12\r\nexport const close = 3\r\n"
    await holds(at("src/orders.ts")).toBe(edited)

    // The append follows the letter at once, so the disk changes while the d is still unsaved. The
    // page then has closed, and the disk has close and one more line.
    await page.keyboard.type("d")
    appendFileSync(at("src/orders.ts"), "// The agent\r\n")
    const notice = "orders.ts has been changed since you began to edit it."
    await page.getByText(notice).waitFor()
    await app.kill("main process")
    await app.startSignedIn("--headless")
    const again = await openPage(app)
    await again.getByText(notice).waitFor()
    // Until somebody chooses, the disk keeps the agent's version: neither the notice nor the new
    // start may write over it.
    expect(readFileSync(at("src/orders.ts"), "utf8")).toBe(`${edited}// The agent\r\n`)
    await again.getByRole("button", { name: "Save mine over it" }).click()
    await holds(at("src/orders.ts")).toBe(edited.replace("close", "closed"))
  }
)

journey(
  "edit a document and a table as what they are, also one that was deleted",
  async ({ app }) => {
    const { page, at } = await openFiles(app)
    await row(page, "notes.md").click()
    await textOf(page, "notes.md").click()
    await page.keyboard.press("End")
    await page.keyboard.type(" more")
    await holds(at("notes.md")).toBe("One more\n")
    // The file goes while its text is still open. The next letter therefore belongs to a text
    // without a file, and the button has to bring back all of it, not just the letter.
    rmSync(at("notes.md"))
    await page.keyboard.type("!")
    await page.getByRole("button", { name: "Save it again" }).click()
    await holds(at("notes.md")).toBe("One more!\n")

    writeFileSync(at("teas.csv"), 'Name,Price\r\n"Green, mild","1,5"\r\nBlack,2\r\n')
    await row(page, "teas.csv").click()
    await page.getByRole("gridcell", { name: "2", exact: true }).click()
    await page.keyboard.type("3")
    // Only the 2 becomes a 3. The quotes, the commas inside quoted cells and the CRLF line ends
    // have to come back as they were.
    await holds(at("teas.csv")).toBe('Name,Price\r\n"Green, mild","1,5"\r\nBlack,3\r\n')
  }
)

journey("leave the computer to somebody else: no file of the session is there", async ({ app }) => {
  const { page } = await openFiles(app)
  await row(page, "notes.md").click()
  await textOf(page, "notes.md").waitFor()
  const path = await app.window.path()
  await app.signOut()
  await (await app.signInScreen()).signInAsColleague()
  await app.startAndEnd("--headless", `wendle:/${path}`)
  await app.window.shows("Nothing is here")
  expect(await page.getByRole("tab", { name: "notes.md" }).count()).toBe(0)
  expect(await page.getByRole("button", { name: "Files", exact: true }).count()).toBe(0)
})
