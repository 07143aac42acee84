/*
 * The journeys let a user and a bot change the same report at once. The user works in the app's
 * page, while botClient, made from that page, reads and writes the same document directly at the
 * service. Most journeys go through begin, which leaves the cursor where typing continues the
 * report. What counts in the end is what read gets from the service, not only what the page shows.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { botClient } from "./driver/botClient.ts"
import { journey } from "./driver/journey.ts"
import { openBesideBot, openBot } from "./driver/openBot.ts"

const path = "bots/market-watcher/reports/last year/summer.md"

/**
 * Gives the text, or else the kind of the answer, such as "missing". A poll can therefore go on
 * asking while there is no document, instead of failing at the first try.
 */
async function read(page: Page, at = path): Promise<string> {
  const answer = await botClient(page).documents.read.query({ path: at })
  return answer.kind === "document" && "text" in answer.body ? answer.body.text : answer.kind
}

/** What the bot does meanwhile. */
async function rewrite(page: Page, text: string): Promise<void> {
  const { documents } = botClient(page)
  const answer = await documents.read.query({ path })
  if (answer.kind === "missing") throw new Error("There is no report")
  // The version just read goes along as the base, and any answer but "saved" fails the journey. It
  // is the way for changes that should arrive as ordinary edits.
  const { kind } = await documents.save.mutate({ path, text, base: answer.version })
  expect(kind).toBe("saved")
}

/** The same while the service takes no corrections, so that the user's can't be first. */
async function writeAnew(page: Page, text: string): Promise<void> {
  const { documents } = botClient(page)
  // Deleting and uploading don't go through documents.save, which is the one path disturbed at
  // that time.
  await documents.delete.mutate({ path })
  const contentBase64 = Buffer.from(text).toString("base64")
  await documents.upload.mutate({ path, contentBase64, markForYou: false })
}

const editor = (page: Page) => page.getByRole("textbox", { name: "summer.md" })

async function begin(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Edit", exact: true }).click()
  // The click puts the cursor into the line with "rain", and End takes it behind the last word
  // there. What is typed then follows "two of them."
  await editor(page).getByText("rain").click()
  await page.keyboard.press("End")
}

journey(
  "correct a report that its bot changes, lose the app in the middle of a word, and settle it",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const page = await app.window.page()
    await openBot(page)
    await openBesideBot(page, "summer")
    await begin(page)
    await rewrite(page, "# Summer\n\nNine markets, and rain at two of them.\n")
    // The bot's text has to be in the editor before anything is typed. The user's version thus
    // builds on "Nine", which is what they keep at the end.
    await editor(page).getByText("Nine").waitFor()
    const cloud = await app.cloud()
    // Set before the typing, so that no save of it can get through. The empty object further down
    // lifts it again.
    await cloud.disturb({ path: "documents.save", status: 503 })
    await page.keyboard.type(" Nobody had oyst")
    await writeAnew(page, "# Summer\n\nEight markets, and rain at all of them.\n")
    await cloud.disturb({})
    await page.getByText("changed elsewhere while you wrote").waitFor()
    // The bot goes on: its user chooses between what they have and its last word.
    await rewrite(page, "# Summer\n\nTen markets, and rain at all of them.\n")
    const compare = page.getByRole("button", { name: "Compare" })
    // Each poll compares anew, as an earlier comparison may still show "Eight". The button is
    // pressed only while visible, because a click would wait for it.
    const compareAgain = async (): Promise<string> => {
      if (await compare.isVisible()) await compare.click()
      return page.getByRole("tabpanel", { name: "summer.md" }).innerText()
    }
    await expect.poll(compareAgain).toContain("Ten")
    // Nothing gets the chance to save at this point, so both versions must have been kept before.
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const later = await app.window.page()
    await openBot(later)
    await later.getByRole("tab", { name: "summer.md" }).click()
    await later.getByRole("button", { name: "Compare" }).click()
    const both = later.getByRole("tabpanel", { name: "summer.md" })
    await both.getByText("Nobody had oyst").waitFor()
    // The word may stand in more than one place of the comparison, and waiting for several matches
    // at once would fail.
    await both.getByText("Ten").first().waitFor()
    await later.getByRole("button", { name: "Keep mine" }).click()
    // Keeping one's own replaces the bot's last word at the service: "Nine" is back, with the
    // unfinished sentence behind it.
    await expect.poll(() => read(later)).toContain("Nine markets, and rain at two of them.")
    expect(await read(later)).toContain("Nobody had oyst")
  }
)

journey("go on writing after the bot has deleted the report", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  await openBesideBot(page, "summer")
  await begin(page)
  // The report goes while its editor is open and before a word is typed, so the typing has no
  // document to be saved to.
  await botClient(page).documents.delete.mutate({ path })
  await page.keyboard.type(" Nobody had oysters.")
  await page.getByRole("button", { name: "Make it anew" }).click()
  // The new report must reach the service while it is still being written, before Done is pressed.
  await expect.poll(() => read(page)).toContain("Nobody had oysters.")
  await page.getByRole("button", { name: "Done" }).click()
  await page.getByRole("button", { name: "Edit", exact: true }).waitFor()
})

journey("rename a report while writing it: its text and its tab go along", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openBot(page)
  await openBesideBot(page, "summer")
  await begin(page)
  await page.keyboard.type(" Nobody had oysters.")
  // The list opens beside the report in the middle of writing, so the rename meets an open editor.
  await openBesideBot(page, "documents", "Documents")
  const list = page.getByRole("tabpanel", { name: "Documents" })
  const search = list.getByRole("searchbox", { name: "Search documents" })
  await search.fill("summer")
  await list.getByTitle("summer.md", { exact: true }).click({ button: "right" })
  await page.getByRole("menuitem", { name: "Rename", exact: true }).click()
  await page.getByRole("textbox", { name: "Name" }).fill("autumn.md")
  await page.keyboard.press("Enter")
  await search.fill("autumn")
  await list.getByTitle("autumn.md", { exact: true }).click()
  const report = page.getByRole("tabpanel", { name: "autumn.md" })
  await report.getByText("Nobody had oysters.").waitFor()
  // Choosing the renamed report in the list must lead to the tab it already has and not open a
  // second.
  expect(await page.getByRole("tab", { name: "autumn.md" }).count()).toBe(1)

  const { documents } = botClient(page)
  // Only the first "summer" is replaced, and the path has just one: "last year/summer.md" becomes
  // "last year/autumn.md".
  const renamed = path.replace("summer", "autumn")
  // What the service doesn't have yet would outlive the report.
  await expect.poll(() => read(page, renamed)).toContain("Nobody had oysters.")
  // The button is there only when the report isn't being written, so the deletion below doesn't
  // meet an open editor.
  await report.getByRole("button", { name: "Edit", exact: true }).waitFor()
  await documents.delete.mutate({ path: renamed })
  await report.getByText("isn’t there any more").waitFor()
  const contentBase64 = Buffer.from("Written anew").toString("base64")
  await documents.upload.mutate({ path: renamed, contentBase64, markForYou: false })
  // The tab stays open throughout and must show the new document at the same path by itself.
  await report.getByText("Written anew").waitFor()

  // Its tab finds it again, too, when it was renamed from another page.
  const sidebar = page.getByRole("complementary")
  await sidebar.getByRole("button", { name: "Documents", exact: true }).click()
  await page.getByRole("searchbox", { name: "Search documents" }).fill("autumn")
  await page.getByTitle("autumn.md", { exact: true }).click({ button: "right" })
  await page.getByRole("menuitem", { name: "Rename", exact: true }).click()
  await page.getByRole("textbox", { name: "Name" }).fill("winter.md")
  await page.keyboard.press("Enter")
  await page.getByText("is now “winter.md”").waitFor()
  await openBot(page)
  // The tab was out of sight during this rename, yet it must come back under the new name with its
  // text.
  await page.getByRole("tabpanel", { name: "winter.md" }).getByText("Written anew").waitFor()
})
