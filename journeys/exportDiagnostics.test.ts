/*
 * Exports the app's diagnostics and checks the archive that arrives in the downloads. The first
 * journey puts a password into a message and a log, kills the app during an export, and exports
 * again after a new start to see that the leftovers are gone and the password is in no file. The
 * second needs a tray and exports from there while the page is stuck. Downloads and leftovers are
 * read from the disk, so they can be checked whatever state the app is in.
 */
import { unzipSync } from "fflate"
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import { describe, expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { openTrayDesktop } from "./driver/openTrayDesktop.ts"
import type { OskaApp } from "./driver/OskaApp.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"
import { TrayDesktop } from "./driver/TrayDesktop.ts"

const downloadsOf = (app: OskaApp): string => join(app.environment["HOME"]!, "Downloads")
const listDownloads = (app: OskaApp): readonly string[] =>
  existsSync(downloadsOf(app)) ? readdirSync(downloadsOf(app)) : []

/** The files of the only archive there is. */
function openArchive(app: OskaApp): Readonly<Record<string, string>> {
  // A second download fails the test here. Without a download there is no name, and join throws.
  const [name, ...others] = listDownloads(app)
  expect(others).toEqual([])
  const files = Object.entries(unzipSync(readFileSync(join(downloadsOf(app), name!))))
  return Object.fromEntries(files.map(([path, content]) => [path, Buffer.from(content).toString()]))
}

async function exportFromMenu(app: OskaApp): Promise<void> {
  const page = await app.window.page()
  await page.keyboard.press("Alt")
  // Waits until the menu is open, because the keys below would otherwise go to whatever has the
  // focus.
  await expect
    .poll(() => page.evaluate(`document.querySelector(":popover-open") !== null`))
    .toBe(true)
  for (const key of ["h", "t", "r", "Enter", "Enter"]) await page.keyboard.press(key)
}

/** What is not whole yet. */
const listLeftovers = (app: OskaApp): readonly string[] =>
  readdirSync(app.userData).filter((name) => name.startsWith("download-"))

journey("export the diagnostics from the Help menu, and open them", async ({ app }) => {
  const rootPath = makeRepository(app)
  const opened = replaceSystemOpener(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const code = codeClient(page)
  const project = await code.projects.createLocal.mutate({ rootPath, name: "Notes" })
  const { id } = await code.sessions.create.mutate({
    projectId: project.id,
    hostKind: "local",
    idempotencyKey: "journey-1",
    content: [{ type: "text", text: "Why is password=hunter2 refused?" }]
  })
  await page.goto(`https://app.oska.localhost/code/${project.id}/${id}`)
  await page.getByText("I work by scripts").waitFor()

  // It takes so long that the app ends in the middle.
  const largeLog = join(app.userData, "logs", "main.3.log")
  // A million lines of 38 bytes make 38 MB.
  writeFileSync(largeLog, "A line of a log that tells of nothing\n".repeat(1_000_000))
  await exportFromMenu(app)
  await expect.poll(() => listLeftovers(app).length).toBeGreaterThan(0)
  await exportFromMenu(app)
  // Asking again during an export must not begin another one. Names that differ only by "-parts"
  // count as one: download-1 and download-1-parts leave a set of one.
  expect(new Set(listLeftovers(app).map((name) => name.replace("-parts", ""))).size).toBe(1)
  await app.kill("main process")
  // Replaces the large log, so the next export has little to pack and also meets the password in a
  // log.
  writeFileSync(largeLog, "password=hunter2\n")
  await app.startSignedIn("--headless")
  // The new start has to clear away what the killed export left, and nothing unfinished may have
  // reached the downloads.
  await expect.poll(() => listLeftovers(app)).toEqual([])
  expect(listDownloads(app)).toEqual([])

  await (await app.window.page()).getByText("I work by scripts").waitFor()
  await exportFromMenu(app)
  await (await app.window.page()).getByText("is in your downloads").waitFor()
  const files = openArchive(app)
  expect(Object.keys(files).toSorted()).toEqual([
    "app-server/runtime.log",
    "desktop/environment.json",
    "desktop/main.3.log",
    "desktop/main.log",
    "desktop/ui.json",
    "session/log.jsonl"
  ])
  // The message is kept except for its password: this word comes after it in the same sentence.
  expect(files["session/log.jsonl"]).toContain("refused?")
  expect(JSON.parse(files["desktop/ui.json"]!)).toMatchObject({ path: `/code/${project.id}/${id}` })
  expect(Object.values(files).join("")).not.toContain("hunter2")
  // The system is asked once, and for the folder, not for the archive.
  await expect.poll(opened).toEqual([downloadsOf(app)])
})

describe.skipIf(!TrayDesktop.isAvailable)("on a desktop with a tray", () => {
  journey("export the diagnostics while the page hangs", async ({ app }) => {
    const { panel } = await openTrayDesktop(app)
    await app.startSignedIn()
    const page = await app.window.page()
    await expect.poll(() => panel.labels()).toContain("Troubleshooting")
    // It answers once more, or it might still do so for the export.
    await page.evaluate(() => {
      // The endless loop starts from a timer, so that evaluate can return first. Run directly, it
      // would keep the call from ever coming back.
      setTimeout(() => {
        for (;;);
      })
    })
    await panel.choose("Export diagnostics")
    await expect.poll(() => listDownloads(app)).toHaveLength(1)
    const { "warnings.json": warnings, "desktop/main.log": log } = openArchive(app)
    // The export does not wait for the page forever: it notes the missing answer and still packs
    // the main process's log.
    expect(warnings).toContain("The interface did not answer")
    expect(log).toContain("INFO")
  })
})
