/*
 * Checks that the search passes by a folder and a file that may not be run, and finds the program
 * once its folder is in the path.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs"
import { tmpdir } from "node:os"
import { delimiter, join } from "node:path"
import { afterEach, expect, it } from "vitest"
import { findBrowser } from "./findBrowser.ts"

const folder = mkdtempSync(join(tmpdir(), "browsers-"))
// The folder is made once for the whole file, so a second test would find it gone.
afterEach(() => rmSync(folder, { recursive: true }))

it.runIf(process.platform === "linux")("takes a program, and nothing else of its name", () => {
  mkdirSync(join(folder, "a", "chromium"), { recursive: true })
  mkdirSync(join(folder, "b"))
  writeFileSync(join(folder, "b", "chromium"), "")
  const path = (...names: string[]) => ({
    PATH: names.map((name) => join(folder, name)).join(delimiter)
  })
  expect(findBrowser(path("a", "b"))).toBe(null)
  const program = join(folder, "c", "chromium")
  mkdirSync(join(folder, "c"))
  writeFileSync(program, "", { mode: 0o755 })
  expect(findBrowser(path("a", "b", "c"))).toBe(program)
})
