/*
 * Measures in the page how long 50 stored queries take to restore, with a small script of two
 * windows run in place of the app's own.
 */
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { setTimeout } from "node:timers/promises"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { buildTwoWindows } from "./fixtures/buildTwoWindows.ts"

const app = await OskaApp.install()
// Has to be set before the start, and gets a new folder for each run.
app.script = await buildTwoWindows(mkdtempSync(join(tmpdir(), "two-windows-")))
await app.start("--headless")
const page = await app.window.page()
await page.evaluate(() => window.words.store(1000))
// The main process stores copies a moment after they change.
await setTimeout(2000)

export default [
  {
    name: "50 queries of 2 KB restored out of 1,000 stored ones",
    measure: () => page.evaluate(() => window.words.measureRestore(50)),
    limit: 30
  }
] satisfies Bench[]
