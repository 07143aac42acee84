/*
 * Puts text, a pasted table and dropped files into the composer and follows them to the sent
 * message, once across a killed process and once past failing uploads. Each journey gets its
 * locators from openComposer, which has to be called again after a restart because the old page is
 * gone. The drop and paste helpers build their events inside the page, so only plain strings cross
 * over from the test.
 */
import type { Locator } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import type { OskaApp } from "./driver/OskaApp.ts"

interface DroppedFile {
  readonly name: string
  readonly content: string
}

/** The composer, as somebody uses it who knows only what the window says. */
async function openComposer(app: OskaApp) {
  const page = await app.window.page()
  const field = page.getByRole("textbox", { name: "Message" })
  await field.waitFor()
  return {
    page,
    field,
    files: page.getByRole("list", { name: "Attached files" }).getByRole("listitem"),
    sendButton: page.getByRole("button", { name: "Send", exact: true })
  }
}

/**
 * Makes the File objects in the page, as a DataTransfer cannot be handed over from Node. The point
 * lies 5 pixels inside the field's top left corner, so code that asks where the drop fell finds
 * the field.
 */
const drop = (field: Locator, files: readonly DroppedFile[]): Promise<void> =>
  field.evaluate((element, files) => {
    const dataTransfer = new DataTransfer()
    for (const { name, content } of files) dataTransfer.items.add(new File([content], name))
    const { x, y } = element.getBoundingClientRect()
    const place = { clientX: x + 5, clientY: y + 5, bubbles: true, cancelable: true }
    element.dispatchEvent(new DragEvent("drop", { ...place, dataTransfer }))
  }, files)

/**
 * Offers the clipboard in two forms with different words. The cells "Room" and "ripening" can
 * later be found only if the composer took the HTML and not the plain text.
 */
const paste = (field: Locator, html: string): Promise<void> =>
  field.evaluate((element, html) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData("text/html", html)
    clipboardData.setData("text/plain", "Room 2 ºC")
    const event = { clipboardData, bubbles: true, cancelable: true }
    element.dispatchEvent(new ClipboardEvent("paste", event))
  }, html)

/** The app starts twice. */
const timeoutMs = 120_000

journey(
  "a message with files outlives the app, and is sent as it was",
  { timeout: timeoutMs },
  async ({ app }) => {
    await app.startSignedIn("--headless")
    const { page, field, files } = await openComposer(app)
    await field.pressSequentially("Do the **same** for")
    await page.keyboard.press("Shift+Enter")
    await paste(field, "<table><tr><th>Room</th></tr><tr><td>ripening</td></tr></table>")
    await drop(field, [
      { name: "ripening-room.csv", content: "hour,degrees\n1,8" },
      { name: "refused.txt", content: "no" },
      { name: "notes.md", content: "# Notes" }
    ])
    await page.getByText("The service doesn’t take files like “refused.txt”.").waitFor()
    // Three files were dropped and one was refused, so two stay.
    await expect.poll(() => files.allInnerTexts()).toHaveLength(2)
    await page.getByRole("button", { name: "Send", exact: true }).waitFor()
    // Read before the kill, to be compared with what the next start restores, line breaks
    // included.
    const written = await field.innerText()
    // What the user did last may be lost with a process; what is older is not.
    await page.waitForTimeout(1000)
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const later = await openComposer(app)
    await expect.poll(() => later.field.innerText()).toBe(written)
    // Patterns, because an item may show more than the file's name. Their order counts: the files
    // must come back, and be sent, in the order in which they were dropped.
    const names = [/ripening-room\.csv/, /notes\.md/]
    expect(await later.files.allInnerTexts()).toEqual(
      names.map((name) => expect.stringMatching(name))
    )
    await later.sendButton.click()
    const question = later.page.getByRole("article").first()
    await question.getByText("notes.md").waitFor()
    expect(await question.locator("strong").innerText()).toBe("same")
    expect(await question.locator("th, td").allInnerTexts()).toEqual(["Room", "ripening"])
    expect(await question.getByRole("listitem").allInnerTexts()).toEqual(
      names.map((name) => expect.stringMatching(name))
    )
    await expect.poll(() => later.files.count()).toBe(0)
  }
)

journey("uploads that fail say why, and the rest goes on", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  const { page, field, files } = await openComposer(app)
  await drop(field, [{ name: "kept.txt", content: "kept" }])
  await expect.poll(() => files.count()).toBe(1)
  await page.getByRole("button", { name: "Send", exact: true }).waitFor()
  // Each fault is paired with the words it must lead to. The file's name is cut out of those
  // words: “cut.txt” gives cut.txt, while the message for 429 quotes no name and falls back to
  // fast.txt.
  const faults = [
    { fault: { isUploadCut: true }, says: "“cut.txt” could not be uploaded." },
    { fault: { status: 503 }, says: "“down.txt” could not be uploaded." },
    { fault: { status: 409 }, says: "“busy.txt” could not be uploaded." },
    { fault: { status: 429 }, says: "You have uploaded too many files" }
  ] as const
  for (const { fault, says } of faults) {
    await cloud.disturb({ path: "/storage/", ...fault })
    await drop(field, [{ name: /“(.*)”/.exec(says)?.[1] ?? "fast.txt", content: "lost" }])
    await page.getByText(says).waitFor()
  }
  await cloud.disturb({})
  // The four failed files leave no item behind, and the one uploaded before them is untouched.
  expect(await files.allInnerTexts()).toEqual([expect.stringContaining("kept.txt")])
  await drop(field, [{ name: "empty.txt", content: "" }])
  await page.getByText("“empty.txt” is empty.").waitFor()
  expect(await page.getByRole("button", { name: "Send", exact: true }).isEnabled()).toBe(true)
})
