/*
 * Checks on real folders that the app's own work is known by its place below an account's home.
 */
import { mkdirSync, mkdtempSync, rmSync, symlinkSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { makeIsOwnWork, ownWorkFolder } from "./ownWork.ts"

it("knows a session of the app's own, also behind a link, and takes no other for one", () => {
  const root = mkdtempSync(join(tmpdir(), "own-work-"))
  onTestFinished(() => rmSync(root, { recursive: true }))
  mkdirSync(join(root, "disk"))
  // The target is relative to the link's own folder, so `data` leads to `disk` beside it. Sessions
  // may name either path.
  symlinkSync("disk", join(root, "data"))
  const isOwnWork = makeIsOwnWork(join(root, "data"))
  for (const userData of ["data", "disk"]) {
    const home = join(root, userData, "agents", "ada")
    expect(isOwnWork({ cwd: join(ownWorkFolder(home), "runs", "1") })).toBe(true)
    expect(isOwnWork({ cwd: join(home, "scratch", "1") })).toBe(false)
  }
  // Seen from `data/agents` this is `../self-reviews`: the second part fits, and only the check
  // for `..` turns it down.
  expect(isOwnWork({ cwd: join(root, "data", "self-reviews") })).toBe(false)
  expect(isOwnWork({})).toBe(false)
})
