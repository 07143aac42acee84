/*
 * Fills the browser's storage with old drafts, sets the quota below what is in use, and types
 * until the app makes room. The drafts are put straight into its IndexedDB, so the test decides
 * their ages, and addOldDrafts with a count of zero only reads which are left. A message that
 * could not be sent comes first and has to outlast both the shortage and a kill.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

/**
 * In the page: as if somebody had written so many drafts long ago, a megabyte each. Tells the ages of those that
 * are there.
 */
async function addOldDrafts(count: number): Promise<number[]> {
  // The page knows nothing of this file.
  // oxlint-disable-next-line consistent-function-scoping
  const resultOf = <Value>(request: IDBRequest<Value>) =>
    new Promise<Value>((resolve) => {
      request.addEventListener("success", () => resolve(request.result))
    })
  const database = await resultOf(indexedDB.open("kept"))
  const entries = database.transaction("entries", "readwrite").objectStore("entries")
  // The new keys need the person, organization and workspace of a key that the app wrote itself.
  // If there is none yet, the next line throws.
  const own = (await resultOf(entries.getAllKeys())).find((key) => Array.isArray(key))
  const [person = "", organization = "", workspace = ""] = own as string[]
  // 28,000 UUIDs of 36 characters make 1,008,000 characters, and random ones leave little to
  // compress.
  const serializedMessage = Array.from({ length: 28_000 }, () => crypto.randomUUID()).join("")
  const value = { serializedMessage, serializedFiles: "[]" }
  // One step of age is a million milliseconds, nearly 17 minutes, so 1 is the newest and 8 is more
  // than two hours old.
  for (let age = 1; age <= count; age++) {
    const key = [person, organization, workspace, "drafts", `old ${age}`, "gone"]
    entries.put({ value, changedAt: Date.now() - age * 1e6, fileIds: [], mayGoOf: person }, key)
  }
  // Requests of one transaction run in order, so the drafts put above are already seen. The name
  // "old 3" gives 3, and other names give nothing.
  const names = (await resultOf(entries.getAllKeys())).map((key) => (key as string[])[4] ?? "")
  database.close()
  return names.flatMap((name) => (name.startsWith("old ") ? [Number(name.slice(4))] : []))
}

/** The browser counts what has been written a while later. */
async function readUsage(page: Page): Promise<number> {
  // Ends when two readings in a row agree. As no usage is -1, there are at least two.
  for (let last = -1; ;) {
    const { usage = 0 } = await page.evaluate(() => navigator.storage.estimate())
    if (usage === last) return usage
    last = usage
    await page.waitForTimeout(1500)
  }
}

async function leaveNoRoom(page: Page): Promise<void> {
  const usage = await readUsage(page)
  const protocol = await page.context().newCDPSession(page)
  const { origin } = new URL(page.url())
  // With 9 MB in use the quota becomes 8 MB, so the next write finds no room until something goes.
  await protocol.send("Storage.overrideQuotaForOrigin", { origin, quotaSize: usage - 1e6 })
}

journey(
  "write on a full disk: the oldest drafts go and one is told, but what was sent stays",
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const cloud = await app.cloud()
    await cloud.disturb({ path: "/api/chat/send", status: 503 })
    const page = await app.window.page()
    const field = page.getByRole("textbox", { name: "Message" })
    await field.fill("Asked in vain")
    await field.press("Enter")
    await page.getByText("Something went wrong").waitFor()
    expect(await page.evaluate(addOldDrafts, 8)).toHaveLength(8)
    await leaveNoRoom(page)
    const isTold = async () => {
      // Each poll types another letter, so that there is a changed draft to write.
      await field.press("a")
      return page.getByText("The oldest drafts had to make room").isVisible()
    }
    // The browser looks for room only now and then.
    await expect.poll(isTold, { timeout: 90_000, interval: 1000 }).toBe(true)
    const left = await page.evaluate(addOldDrafts, 0)
    // The newest has to stay and the oldest to go. How many go between them is left open.
    expect(left).toContain(1)
    expect(left).not.toContain(8)

    await app.kill("main process")
    await cloud.disturb({})
    await app.startSignedIn("--headless")
    const later = await app.window.page()
    await later.getByRole("article", { name: "You" }).getByText("Asked in vain").waitFor()
  }
)
