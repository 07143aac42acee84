/*
 * Drops a folder of receipts on a bot's documents, once to the end and once with a change of
 * workspace in the middle. The first journey reads which files were left out, then copies,
 * renames, moves and downloads one of the others. The second slows the uploads down, so that the
 * change surely falls among them, and then compares what each workspace has. Both use a fresh
 * folder from makeFolder and remove it themselves.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Page } from "playwright"
import { expect } from "vitest"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { botClient } from "./driver/botClient.ts"
import { dropFiles } from "./driver/dropFiles.ts"
import { enterWorkspace } from "./driver/enterWorkspace.ts"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"

const LONG = { timeout: 120_000 }

/** 230 files that the bot can have, in two folders, and some that it can't. */
function makeFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), "receipts-"))
  const receipts = join(folder, "Receipts")
  // Creates Receipts as well, so the next folder needs no such option.
  mkdirSync(join(receipts, "June"), { recursive: true })
  mkdirSync(join(receipts, ".cache"))
  for (let number = 1; number <= 230; number++) {
    // Even numbers go to June and odd ones stay in Receipts itself, 115 each. Receipt 230
    // therefore lies in June.
    const month = number % 2 === 0 ? "June" : "."
    writeFileSync(join(receipts, month, `receipt ${number}.md`), `# Receipt ${number}\n`)
  }
  // From here on come the entries that are left out: .DS_Store, .cache, which counts as one
  // whatever it holds, and film.mov. With the 230 receipts that makes the 233 of the message.
  writeFileSync(join(receipts, ".DS_Store"), "x")
  writeFileSync(join(receipts, ".cache", "old.md"), "x")
  writeFileSync(join(receipts, "film.mov"), Buffer.alloc(20_000_001))
  return folder
}

journey(
  "give a bot a folder, read what did not get there, and put the rest in order",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await openBot(page)
    await openBesideBot(page, "documents", "Documents")
    const documents = page.getByRole("tabpanel", { name: "Documents" })
    await documents.getByRole("button", { name: "reports" }).waitFor()
    const folder = makeFolder()
    await dropFiles(page, documents, join(folder, "Receipts"))
    await documents.getByText("230 of 233 files are in Documents").waitFor(LONG)
    const missing = await documents.getByRole("status").getByRole("listitem").allTextContents()
    // Sorted, so that the order of the list does not matter. Capitals come before small letters,
    // which puts film.mov last.
    expect(missing.toSorted()).toEqual(["Receipts/.DS_Store", "Receipts/.cache", "film.mov"])
    rmSync(folder, { recursive: true })

    const search = documents.getByRole("searchbox", { name: "Search documents" })
    const row = (fileName: string) => documents.getByTitle(fileName, { exact: true })
    const choose = (action: string) =>
      page.getByRole("menuitem", { name: action, exact: true }).click()
    // The receipt lies in June; the search finds it without that folder being opened.
    await search.fill("receipt 230")
    await row("receipt 230.md").click({ button: "right" })
    await choose("Make a copy")
    await row("receipt 230 copy.md").focus()
    // The keyboard's way to the menu that a right click opens, which is why the row has only been
    // focused.
    await page.keyboard.press("Shift+F10")
    await choose("Rename")
    await page.getByRole("textbox", { name: "Name" }).fill("last receipt.md")
    await page.keyboard.press("Enter")
    await documents.getByText("is now “last receipt.md”").waitFor()
    await search.fill("last receipt")
    await row("last receipt.md").click({ button: "right" })
    await choose("Move to")
    await choose("Documents › reports")
    await documents.getByText("Moved.").waitFor()
    await search.fill("")
    await documents.getByRole("button", { name: "reports" }).click()
    await row("last receipt.md").click({ button: "right" })
    await choose("Download")
    // The home folder is the one in the app's environment, not that of whoever runs the journey.
    const saved = join(app.environment["HOME"]!, "Downloads", "last receipt.md")
    await expect.poll(() => existsSync(saved)).toBe(true)
    // The text is still that of receipt 230, so copying, renaming and moving have changed nothing
    // in it.
    expect(readFileSync(saved, "utf8")).toBe("# Receipt 230\n")

    // Back to where it came from, by hand.
    const trail = documents.getByRole("navigation", { name: "Folders" })
    await row("last receipt.md").dragTo(trail.getByRole("button", { name: "Documents" }))
    await documents.getByText("Moved.").waitFor()
    // The folder reports is still open, so a file moved out of it has to vanish from the list.
    await row("last receipt.md").waitFor({ state: "detached" })
  }
)

journey(
  "go to another workspace in the middle of an upload: none of it gets there",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await page.setViewportSize({ width: 1280, height: 860 })
    const cloud = await app.cloud()
    const openDocuments = async (): Promise<void> => {
      await page.getByRole("tab", { name: "Bots" }).click()
      // The bot's own page has such a button, too.
      const sidebar = page.getByRole("complementary")
      await sidebar.getByRole("button", { name: "Documents", exact: true }).click()
      await page.getByRole("searchbox", { name: "Search documents" }).waitFor()
    }
    await openDocuments()
    // Each upload now takes a second longer, so many are still to come when the workspace changes.
    await cloud.disturb({ path: "documents.upload", delayMs: 1000 })
    const folder = makeFolder()
    // Everything over the message leads to the documents.
    await dropFiles(page, page.getByText("what you have given them"), join(folder, "Receipts"))
    // Proof that the upload has begun; leaving earlier would show nothing.
    await page.getByText(/of 231 uploaded/).waitFor()
    await enterWorkspace(page, "Studio", "Bookkeeping")
    // Lifts the delay, so that what follows runs at its usual speed.
    await cloud.disturb({})
    await openDocuments()
    await page.getByText("There are no documents yet").waitFor(LONG)
    // That nothing arrives cannot be waited for, so a late upload gets three times the delay to
    // show itself.
    await page.waitForTimeout(3000)
    expect((await readPaths(page)).filter((path) => path.includes("Receipts"))).toEqual([])
    rmSync(folder, { recursive: true })

    await enterWorkspace(page, "Bookkeeping", "Studio")
    await openDocuments()
    const known = (await readPaths(page)).filter((path) => path.includes("Receipts"))
    // Some files had got there before the change, and fewer than 230 means that the rest was
    // stopped, not finished in the background.
    expect(known.length).toBeGreaterThan(0)
    expect(known.length).toBeLessThan(230)
  }
)

/** Of all documents that the chief knows. */
async function readPaths(page: Page): Promise<readonly string[]> {
  // The listing comes in two parts; a file counts as known whichever part it is in.
  const listing = await botClient(page).documents.list.query({ botId: OSKA_BOT_ID })
  return [...listing.forYou, ...listing.others].map(({ path }) => path)
}
