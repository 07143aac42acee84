/*
 * Runs a script as a panel on a session bus of its own, and compares everything it prints, line by
 * line and in order.
 */
import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it } from "vitest"

/**
 * If the program is missing, `status` is null and the test is skipped.
 */
const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("is in each panel that comes, says only what is new, and hears the user", () => {
  const script = join(import.meta.dirname, "fixtures/panel.ts")
  const command = ["--", process.execPath, script]
  // A script that hangs is ended after 50 seconds, and its missing lines fail the comparison.
  const { stdout } = spawnSync("dbus-run-session", command, { encoding: "utf8", timeout: 50_000 })
  expect(stdout.split("\n")).toEqual([
    '/Menu [[1,1,{"type":"Buffer","data":[128,255,0,0]}]]',
    "clicked",
    "Open a__b",
    "chose Inner",
    "new menu",
    // Nothing came of the press on an entry that had gone.
    "chose Quit",
    "lost",
    "back",
    ""
  ])
})
