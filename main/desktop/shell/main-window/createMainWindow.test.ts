/*
 * Opens a hidden main window on a fake desktop, in a settings folder of its own, and checks
 * whether it ends up hidden or minimized.
 */
import { mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect, it, onTestFinished } from "vitest"
import { SettingsStore } from "../../../base/settings/index.ts"
import { fakeDesktop } from "../fixtures/fakeDesktop.ts"
import { createMainWindow } from "./createMainWindow.ts"

// What is left of a row after canHideToTray is the expected state, so both flags are compared at
// once.
it.each([
  { canHideToTray: true, isVisible: false, isMinimized: false },
  { canHideToTray: false, isVisible: true, isMinimized: true }
])("stays out of sight where its user finds it: $canHideToTray", ({ canHideToTray, ...shown }) => {
  const folder = mkdtempSync(join(tmpdir(), "main-window-"))
  // Runs after a failed test too.
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const settings = new SettingsStore(join(folder, "settings.json"))
  const options = { isHidden: true, canHideToTray, bridgeScript: "" }
  const window = createMainWindow(fakeDesktop().app, settings, options)
  expect({ isVisible: window.isVisible(), isMinimized: window.isMinimized() }).toEqual(shown)
})
