/*
 * Checks both ways of noticing sleep: signals on a message bus, heard by a script in a child
 * process, and jumps of the clock where the system bus can't be reached.
 */
import { spawnSync } from "node:child_process"
import { join } from "node:path"
import { afterEach, expect, it, vi } from "vitest"
import { SystemPower } from "./SystemPower.ts"

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

const hasBus = spawnSync("dbus-run-session", ["--version"]).status === 0

it.skipIf(!hasBus)("hears of a locked screen and of sleep from the login service", () => {
  const script = join(import.meta.dirname, "fixtures/sleep.ts")
  // One private bus serves under both names. The "sh" after this text becomes $0, so "$@" holds
  // just the program and its script.
  const asSystemBus = 'DBUS_SYSTEM_BUS_ADDRESS="$DBUS_SESSION_BUS_ADDRESS" exec "$@"'
  const command = ["sh", "-c", asSystemBus, "sh", process.execPath, script]
  const { stdout } = spawnSync("dbus-run-session", ["--", ...command], { encoding: "utf8" })
  expect(stdout).toBe("lock\nlock\nunlock\nsuspend\nresume\n")
})

it("takes a clock that jumped for a wake-up where nobody tells", async () => {
  vi.stubEnv("DBUS_SYSTEM_BUS_ADDRESS", "unix:path=/missing")
  vi.useFakeTimers({ toFake: ["setInterval", "Date"] })
  const power = new SystemPower()
  const resume = vi.fn()
  power.on("resume", resume)
  await power.watch()
  vi.advanceTimersByTime(60_000)
  expect(resume).not.toHaveBeenCalled()
  // This moves the date without firing a timer. The next tick sees 65 s, above the limit of 20 s,
  // and later ones see 5 s again.
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(20_000)
  expect(resume).toHaveBeenCalledOnce()
})
