import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it, vi } from "vitest"

// Processes start slowly on a busy machine.
vi.setConfig({ testTimeout: 20_000 })

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("shows texts as they were written, hears the click, and takes one back", () => {
  const script = join(import.meta.dirname, "fixtures/notifications.ts")
  const command = ["--", process.execPath, script]
  const { stdout } = spawnSync("dbus-run-session", command, { encoding: "utf8", timeout: 15_000 })
  expect(stdout.split("\n")).toEqual([
    "without a daemon: false",
    'Notify ["Notes",0,"","<Ada>","5 &lt; 6 &amp; &lt;a href=\\"x\\"&gt;b&lt;/a&gt;",["default","Notes"],{},-1]',
    "clicked",
    'Notify ["Notes",0,"","Later","",["default","Notes"],{},-1]',
    "CloseNotification [2]",
    ""
  ])
})
