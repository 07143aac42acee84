/*
 * Writes through the real logger into a temporary folder and reads back what is on disk. Between
 * them the tests cover lines from before the file was open, redaction, rotation and fields that
 * cannot be written as JSON. The logger's sinks are shared by the whole module, so each test opens
 * one file and the clean-up closes it.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it } from "vitest"
import { getLogger } from "./logger.ts"
import { openLogFile } from "./openLogFile.ts"

const logger = getLogger("test")
let folder: string
let close: () => void
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "logs-"))
})
afterEach(() => {
  // First of all, or this sink would go on receiving the lines of the next test.
  close()
  rmSync(folder, { recursive: true })
})

it("writes one line for each thing that was said, without its secrets", () => {
  logger.info("Said before the file was there")
  close = openLogFile(folder)
  const cause = new Error("line 1\nline 2")
  logger.warn("It failed", { url: "https://a.example/?token=abcdefghijklmnop1234", cause })
  logger.error("It failed again", cause)
  const [early, warning, error, ...rest] = readFileSync(join(folder, "main.log"), "utf8").split(
    "\n"
  )
  // Two spaces, because levels are padded to five characters.
  expect(early).toMatch(/^\S+ INFO {2}test: Said before the file was there$/)
  expect(warning).toContain("WARN  test: It failed {")
  expect(warning).not.toContain("abcdefghijklmnop1234")
  expect(error).toContain(String.raw`"message":"line 1\nline 2"`)
  // The newline after the third line leaves one empty text, so nothing else was written.
  expect(rest).toEqual([""])
})

it("names addresses without what people have typed into them", () => {
  close = openLogFile(folder)
  const cause = new Error("GET https://a.example/api/search?q=my+boss failed")
  logger.warn("Lost wendle://chat?draft=Dear%20Ann", { path: "/work?draft=Dear#x", cause })
  // Question marks and slashes outside an address must stay as they are.
  logger.info("Ready? 3/4 of it?", { sum: "1/2?" })
  const log = readFileSync(join(folder, "main.log"), "utf8")
  expect(log).toContain('Lost wendle://chat {"path":"/work",')
  expect(log).toContain('"message":"GET https://a.example/api/search failed"')
  expect(log).toContain('Ready? 3/4 of it? {"sum":"1/2?"}')
  expect(log).not.toMatch(/boss|Dear/)
})

it("starts a new file when one is full, and keeps a few", () => {
  close = openLogFile(folder)
  // Each line is a little over 100,000 bytes, so a file passes 2,000,000 with its 20th line and
  // the next line starts a new one. 120 lines fill six files, of which the two oldest are
  // overwritten.
  for (let line = 0; line < 120; line++) logger.debug("x".repeat(100_000))
  expect(readdirSync(folder).toSorted()).toEqual([
    "main.1.log",
    "main.2.log",
    "main.3.log",
    "main.log"
  ])
})

it("never fails whoever logs", () => {
  close = openLogFile(join(folder, "main.log/not-a-folder"))
  const circle: Record<string, unknown> = {}
  // JSON.stringify throws on a circle; the line then carries a fixed text in place of its fields.
  circle["self"] = circle
  logger.info("A folder that cannot be", circle)
})
