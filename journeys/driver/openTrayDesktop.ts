import { onTestFinished, vi } from "vitest"
import type { OskaApp } from "./OskaApp.ts"
import { TrayDesktop } from "./TrayDesktop.ts"

// A whole desktop and an app on it take their time beside other journeys.
vi.setConfig({ testTimeout: 120_000 })

/** It ends with the test, after the app. */
export async function openTrayDesktop(app: OskaApp): Promise<TrayDesktop> {
  vi.stubEnv("DBUS_SESSION_BUS_ADDRESS", "")
  const desktop = await TrayDesktop.open(app)
  onTestFinished(async () => {
    await app.end()
    await desktop.close()
    vi.unstubAllEnvs()
  })
  return desktop
}
