/*
 * Opens a tray desktop for an app with one environment variable stubbed, and registers the cleanup
 * with the test that is running.
 */
import { onTestFinished, vi } from "vitest"
import type { OskaApp } from "./OskaApp.ts"
import { TrayDesktop } from "./TrayDesktop.ts"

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
