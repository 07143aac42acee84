import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it, vi } from "vitest"
import { BusShortcutPortal } from "./BusShortcutPortal.ts"

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("asks the desktop for shortcuts and hears the granted one", () => {
  const script = join(import.meta.dirname, "fixtures/shortcutPortal.ts")
  const { stdout } = spawnSync("dbus-run-session", ["--", process.execPath, script], {
    encoding: "utf8"
  })
  const talk = `["talk",{"description":{"signature":"s","value":"Talk"},"preferred_trigger":{"signature":"s","value":"CTRL+ALT+space"}}]`
  const show = `["show",{"description":{"signature":"s","value":"Show"}}]`
  expect(stdout.trim().split("\n")).toEqual([
    `Get ["org.freedesktop.portal.GlobalShortcuts","version"]`,
    `Register ["app.test",{}]`,
    `CreateSession [{}]`,
    `BindShortcuts ["/session",[${talk},${show}],"",{}]`,
    "bound: talk",
    "talk pressed",
    "talk released after 700 ms",
    "Close []"
  ])
})

it("finds no portal without a bus", async () => {
  vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/missing")
  expect(await BusShortcutPortal.find(async () => "app.test")).toBeNull()
})
