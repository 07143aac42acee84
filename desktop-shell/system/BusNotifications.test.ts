import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it } from "vitest"

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("shows texts as written, hears its own clicks, and takes one back", () => {
  const script = join(import.meta.dirname, "fixtures/notifications.ts")
  const command = ["--", process.execPath, script]
  // Without a display the bus cannot start the machine's own daemon.
  const env = { ...process.env, DISPLAY: "", WAYLAND_DISPLAY: "" }
  const options = { encoding: "utf8", timeout: 50_000, env } as const
  const { stdout } = spawnSync("dbus-run-session", command, options)
  expect(stdout.split("\n")).toEqual([
    "without a daemon: false",
    'Notify ["Notes",0,"","<Ada>","5 &lt; 6 &amp; &lt;a href=\\"x\\"&gt;b&lt;/a&gt;",["default","Notes"],{},-1]',
    "clicked",
    'Notify ["Notes",0,"","Later","",["default","Notes"],{},-1]',
    "CloseNotification [2]",
    'Notify ["Notes",0,"","Old","",["default","Notes"],{},-1]',
    'Notify ["Notes",0,"","Plain","See ‹https://a.test›",[],{},-1]',
    ""
  ])
})
