/*
 * Runs a fixture in a process of its own, once on a private session bus and once with a bus
 * address that leads nowhere.
 */
import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { expect, it } from "vitest"

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("knows whether the desktop shows tray icons, or that it does not say", () => {
  const command = [process.execPath, join(import.meta.dirname, "fixtures/trayHost.ts")] as const
  const { stdout } = spawnSync("dbus-run-session", ["--", ...command], { encoding: "utf8" })
  expect(stdout).toBe("none\npresent\n")
  // Connecting fails here without the ServiceUnknown error, so the answer is "unknown".
  const env = { ...process.env, DBUS_SESSION_BUS_ADDRESS: "unix:path=/missing" }
  const withoutBus = spawnSync(command[0], command.slice(1), { env, encoding: "utf8" })
  expect(withoutBus.stdout).toContain("unknown")
})
