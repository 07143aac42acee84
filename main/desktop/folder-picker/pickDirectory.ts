import { Effect } from "effect"
import { DesktopApp } from "../../base/app/index.ts"
import { MainWindow } from "../shell/index.ts"

export interface DirectoryPickerOptions {
  /** What the dialog asks for. */
  readonly title: string
}

/**
 * The folder that the user picks or makes, or null when they do neither. In a developer's run the named
 * environment variable answers in their place.
 */
export const pickDirectory = Effect.fn("pickDirectory")(function* (
  seamEnvVar: string,
  { title }: DirectoryPickerOptions
) {
  const app = yield* DesktopApp
  const { mainWindowState } = yield* MainWindow
  const given = app.isPackaged ? undefined : process.env[seamEnvVar]
  if (given) return given
  const owner = mainWindowState.window.isDestroyed() ? null : mainWindowState.window
  return yield* Effect.promise(() => app.showFolderDialog(owner, title))
})
