/*
 * Checks that the wait for a window ends with an error when nobody listens in the profile's
 * folder.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import type { BrowserProcess } from "./BrowserProcess.ts"
import { openBrowserWindow } from "./openBrowserWindow.ts"

it.skipIf(process.platform === "win32")("gives up on a browser whose socket is gone", async () => {
  const profile = mkdtempSync(join(tmpdir(), "profile-"))
  onTestFinished(() => rmSync(profile, { recursive: true }))
  // This browser never exits, so only the limit of 50 ms can end the wait.
  const browser = { exited: new Promise(() => {}) } as unknown as BrowserProcess
  await expect(openBrowserWindow(browser, profile, "about:blank", 50)).rejects.toThrow("window")
})
