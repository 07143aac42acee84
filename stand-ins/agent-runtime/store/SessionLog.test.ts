/*
 * Checks that a log whose write broke off in the middle of a line can still be appended to, with
 * the places given before and after the failure both readable.
 */
import { appendFileSync, writeSync } from "node:fs"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { SessionLog } from "./SessionLog.ts"

vi.mock(import("node:fs"), async (importOriginal) => {
  const fs = await importOriginal()
  return { ...fs, writeSync: vi.fn(fs.writeSync) as unknown as typeof fs.writeSync }
})

it("goes on after the disk was full in the middle of a line", () => {
  const log = new SessionLog(join(aHome().home, "log.jsonl"))
  const first = log.append("first")
  // Replaces one write only: three bytes land in the file before it throws, so `append` has to
  // reopen and measure the file again.
  vi.mocked(writeSync).mockImplementationOnce((file) => {
    appendFileSync(file, '"lo')
    throw new Error("No space left")
  })
  expect(() => log.append("lost")).toThrow("No space left")
  expect(log.read([first, log.append("last")])).toEqual(["first", "last"])
})
