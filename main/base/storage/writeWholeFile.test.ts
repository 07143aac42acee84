/*
 * Checks in real temporary folders that writes to one path keep their order and that failed ones
 * leave nothing behind.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { writeWholeFile, writeWholeFileSync } from "./writeWholeFile.ts"

function aFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), "whole-"))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  return folder
}

it("writes in the order of the calls, and goes on after one that failed", async () => {
  const path = join(aFolder(), "a.json")
  // A folder under the unfinished file's name makes opening it fail.
  mkdirSync(`${path}.new`)
  await expect(writeWholeFile(path, "refused")).rejects.toThrow("EISDIR")
  rmSync(`${path}.new`, { recursive: true })
  // Without the queue, the short text could overtake the 500,000 characters before it.
  await Promise.all(["long ".repeat(100_000), "new"].map((text) => writeWholeFile(path, text)))
  expect(readFileSync(path, "utf8")).toBe("new")
})

it.each([{ write: writeWholeFile }, { write: writeWholeFileSync }])(
  "leaves nothing unfinished where it fails: $write.name",
  async ({ write }) => {
    const folder = aFolder()
    mkdirSync(join(folder, "taken"))
    // The async wrapper turns the synchronous version's throw into a rejection, too.
    await expect((async () => write(join(folder, "taken"), "text"))()).rejects.toThrow("EISDIR")
    expect(readdirSync(folder)).toEqual(["taken"])
  }
)
