/*
 * Shows the box for a main view that could not be brought back, and turns the pressed button into
 * a choice.
 */
import type { App, AppWindow } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"

/**
 * The box answers with an index into this list, so 1 means "restart". A new entry also needs a
 * text under its name.
 */
const CHOICES = ["retry", "restart", "quit"] as const
export type RecoveryChoice = (typeof CHOICES)[number]

/** Asks what to do when the main view cannot be brought back without the user. */
export async function askWindowRecovery(
  app: App,
  window: AppWindow,
  signal: AbortSignal
): Promise<RecoveryChoice> {
  const appName = app.name
  const pressed = await app.showMessageBox(
    window,
    {
      type: "error",
      title: appName,
      message: translate("windowRecovery.title", { appName }),
      detail: translate("windowRecovery.message", { appName }),
      buttons: CHOICES.map((choice) => translate(`windowRecovery.${choice}`)),
      defaultButton: CHOICES.indexOf("restart"),
      cancelButton: CHOICES.indexOf("retry")
    },
    signal
  )
  // An index without a button is taken as "retry", the same as cancelling, so the app is never
  // ended by accident.
  return CHOICES[pressed] ?? "retry"
}
