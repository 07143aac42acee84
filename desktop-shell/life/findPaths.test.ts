/*
 * Creates the app's folders where one exists with mode 755, and expects 700 for it and for a new
 * one inside, since mkdir leaves the mode of an existing folder as it is.
 */
import { mkdirSync, mkdtempSync, rmSync, statSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it } from "vitest"
import { createPrivateFolders } from "./findPaths.ts"

it("closes a folder to others that was there before, and open", () => {
  const home = mkdtempSync(join(tmpdir(), "paths-"))
  const userData = join(home, "app")
  mkdirSync(userData, { mode: 0o755 })
  const [sessionData, logs, crashDumps] = ["session", "logs", "crashes"].map((name) =>
    join(userData, name)
  ) as [string, string, string]
  createPrivateFolders({ userData, sessionData, logs, crashDumps, temp: home, home })
  const modes = [userData, sessionData].map((folder) => statSync(folder).mode & 0o777)
  // Removed before the expectation, so that a failure leaves no folder behind.
  rmSync(home, { recursive: true })
  expect(modes).toEqual([0o700, 0o700])
})
