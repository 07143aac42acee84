/*
 * Shows the box for a page that hangs and turns the pressed button into a choice, recording both
 * the box and the choice.
 */
import type { App, AppWindow } from "#desktop-shell"
import { trackUnsafe } from "../../../base/telemetry/index.ts"
import { translate } from "../../../base/texts/index.ts"

/**
 * The order is that of the buttons: index 0 is "wait" and index 1 "reload". Each entry is also
 * part of a text key.
 */
const HANG_CHOICES = ["wait", "reload"] as const
export type HangChoice = (typeof HANG_CHOICES)[number]

/** Asks whether to go on waiting for a page that does not answer. */
export async function askWindowHang(
  app: App,
  window: AppWindow,
  signal: AbortSignal
): Promise<HangChoice> {
  trackUnsafe("WINDOW_HANG_RENDERED", {})
  const appName = app.name
  const pressed = await app.showMessageBox(
    window,
    {
      type: "warning",
      title: appName,
      message: translate("windowHang.title", { appName }),
      detail: translate("windowHang.message"),
      buttons: HANG_CHOICES.map((choice) => translate(`windowHang.${choice}`)),
      defaultButton: HANG_CHOICES.indexOf("wait"),
      cancelButton: HANG_CHOICES.indexOf("wait")
    },
    signal
  )
  // An index without a button counts as waiting, which loses nothing.
  const choice = HANG_CHOICES[pressed] ?? "wait"
  // A box that was called off was not answered by the user, so no choice is recorded.
  if (!signal.aborted) trackUnsafe("WINDOW_HANG_SELECTED", { choice })
  return choice
}
