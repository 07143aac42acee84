import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it } from "vitest"

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("tells docks of each change, and those that start of the number", () => {
  const script = join(import.meta.dirname, "fixtures/badge.ts")
  const command = ["--", process.execPath, script]
  const { stdout } = spawnSync("dbus-run-session", command, { encoding: "utf8", timeout: 50_000 })
  const entry = "application://org.notes.desktop"
  expect(stdout.split("\n")).toEqual([
    `${entry} 2 true`,
    `${entry} 3 true`,
    `${entry} 3 true`,
    `${entry} 0 false`,
    ""
  ])
})
