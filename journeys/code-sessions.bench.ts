/*
 * Measures coding sessions in two places. Events and long turns are followed on a bench page of
 * their own, which offers openSession, followTurn and framesUntilPaint as globals. Opening a
 * finished session is measured in the installed app, with sessions that are first written to disk
 * and imported. Each page is opened once, at the first measure that needs it, and then used again.
 */
import { globSync, mkdirSync, writeFileSync } from "node:fs"
import { dirname, join } from "node:path"
import type { Page } from "playwright"
import { measureMainThread, openBenchPage } from "../scripts/benchPage.ts"
import type { Bench } from "../scripts/measure.ts"
import { codeClient } from "./driver/CodeClient.ts"
import { watchLongTasks } from "./driver/longTasks.ts"
import { makeRepository } from "./driver/makeRepository.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "frames from an event of a session to its paint, for 95 of 100",
    async measure() {
      const page = await openFollowedSession()
      const frames = await page.evaluate<number[]>("framesUntilPaint(200)")
      return frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)]!
    },
    unit: "frames",
    limit: 2,
    runs: 1
  },
  {
    name: "a turn of 2,000 steps, followed live",
    measure: () => followTurn(2000),
    limit: { times: 2.5, of: () => followTurn(1000) },
    runs: 3
  },
  {
    name: "its longest task over 50 ms",
    async measure() {
      const page = await openFollowedSession()
      // The watch has to stand before the turn begins, or its first tasks would be missed.
      await watchLongTasks(page)
      await page.evaluate("followTurn(2000)")
      return page.evaluate(() => window.longestTaskMs)
    },
    limit: 50,
    runs: 1
  },
  {
    name: "opening a session of 2,000 turns",
    measure: () => openSession("Long"),
    limit: { times: 1.5, of: () => openSession("Short") }
  }
] satisfies Bench[]

let benchPage: Promise<Page> | undefined

/** Its agent has just begun to work. */
async function openFollowedSession(): Promise<Page> {
  const page = await (benchPage ??= openBenchPage("places/code/bench/index.html"))
  // Opens a session for each measure, so no turn is added to that of an earlier one.
  await page.evaluate("openSession()")
  return page
}

/** Milliseconds of the main thread. */
async function followTurn(steps: number): Promise<number> {
  const page = await openFollowedSession()
  return measureMainThread(page, () => page.evaluate(`followTurn(${steps})`))
}

let appPage: Promise<Page> | undefined

/** The milliseconds from the press on its row until its end is on the screen. */
async function openSession(title: string): Promise<number> {
  const page = await (appPage ??= importSessions({ Long: 2000, Short: 20 }))
  const duration = await page.getByRole("link", { name: title }).evaluate(async (element, end) => {
    // The clock runs inside the page and starts right before the click, so the way between the
    // test and the browser does not count.
    const start = performance.now()
    ;(element as HTMLElement).click()
    const isThere = () =>
      document.querySelector("[data-chat-shell-scroll]")?.textContent.includes(end)
    // Looks once in each frame. As long as the scroll area is missing, the answer is undefined,
    // and the loop goes on.
    while (!isThere()) await new Promise(requestAnimationFrame)
    // The frame that comes next is the one that shows it.
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, `The end of ${title}`)
  // Leaves the session after the time is taken, so that the next one is opened from the same
  // place.
  await page.getByText("New session", { exact: true }).first().click()
  await page.getByRole("combobox", { name: "Project: " }).waitFor()
  return duration
}

/** Opens the app with sessions of so many turns. */
async function importSessions(turnCounts: Readonly<Record<string, number>>): Promise<Page> {
  const folder = makeRepository(app)
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  const code = codeClient(page)
  const project = await code.projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  // The database lies in a folder whose name is found by searching, and the imports belong beside
  // it. The app has to have started before, since the search needs the file.
  const [database = ""] = globSync("**/home.sqlite", { cwd: app.userData })
  const imports = join(app.userData, dirname(database), "imports", "bench")
  mkdirSync(imports, { recursive: true })
  for (const [title, turns] of Object.entries(turnCounts)) {
    // Two messages make a turn, the user's at even places and the assistant's at odd ones. The 20
    // turns of Short give 40 messages, and the one at index 39 holds the end that openSession
    // looks for.
    const messages = Array.from({ length: 2 * turns }, (_, index) => ({
      role: index % 2 === 0 ? "user" : "assistant",
      text: index === 2 * turns - 1 ? `The end of ${title}` : `Message ${index} of a long talk`,
      at: Date.UTC(2026, 0, 1) + index * 1000
    }))
    writeFileSync(
      join(imports, `${title}.json`),
      JSON.stringify({ id: title, title, folder, messages })
    )
  }
  await code.imports.start.mutate({ harnesses: ["bench"] })
  const isImported = async () =>
    (await code.sessions.list.query({ projectId: project.id })).items.length >= 2
  // The import goes on after the call has returned, so the list is asked until both sessions are
  // in it.
  while (!(await isImported())) await page.waitForTimeout(100)
  await page.getByRole("tab", { name: "Code" }).click()
  return page
}
