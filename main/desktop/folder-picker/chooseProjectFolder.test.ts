/*
 * Runs the choice of a project's folder with a fake app and window, so that no dialog opens. The
 * folders and the link are real ones in a temporary directory, because the code asks the file
 * system where a link leads.
 */
import { Effect, Layer } from "effect"
import { mkdirSync, mkdtempSync, realpathSync, rmSync, symlinkSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterAll, afterEach, expect, test, vi } from "vitest"
import type { App, AppWindow } from "#desktop-shell"
import { DesktopApp } from "../../base/app/index.ts"
import { MainWindow } from "../shell/index.ts"
import { chooseProjectFolder } from "./chooseProjectFolder.ts"

/**
 * The temporary directory may itself lie behind a link, as on macOS. Unless it is resolved here,
 * the expected paths would differ from the resolved ones.
 */
const folder = realpathSync(mkdtempSync(join(tmpdir(), "folder-picker-")))
mkdirSync(join(folder, "cheese"))
symlinkSync(join(folder, "cheese"), join(folder, "link"))
afterEach(() => vi.unstubAllEnvs())
afterAll(() => rmSync(folder, { recursive: true }))

/** The user picks this path in the dialog. */
const choose = (picked: string | null, { isPackaged = true } = {}) => {
  const window = { isDestroyed: () => false } as AppWindow
  const app = { isPackaged, showFolderDialog: async () => picked } as unknown as App
  return Effect.runPromise(
    Effect.provide(chooseProjectFolder, [
      Layer.succeed(DesktopApp, app),
      Layer.mock(MainWindow, { mainWindowState: { window } as never })
    ])
  )
}

test("a project's folder is the one behind the link", async () => {
  expect(await choose(join(folder, "link"))).toBe(join(folder, "cheese"))
  // A path that cannot be resolved comes back as it was picked.
  expect(await choose(join(folder, "gone"))).toBe(join(folder, "gone"))
  expect(await choose(null)).toBeNull()
})

test("only a developer's run takes the folder from its environment", async () => {
  // The dialog gives null both times, so a folder can only come from the variable.
  vi.stubEnv("WNDD_PROJECT_LINK_PICKER_PATH", join(folder, "cheese"))
  expect(await choose(null, { isPackaged: false })).toBe(join(folder, "cheese"))
  expect(await choose(null)).toBeNull()
})
