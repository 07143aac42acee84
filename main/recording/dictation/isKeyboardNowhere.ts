import type { AppWindow } from "#desktop-shell"

/** The page is asked while somebody waits for their text. */
const PATIENCE_MS = 200
const probe = `document.hasFocus() && document.activeElement?.matches(
  "body, a, button, [role=button], [role=menuitem], [role=dialog], [role=alertdialog]"
) === true`

/** In the app's own window, a button or nothing at all has the keyboard: the page would take a text and show none. */
export async function isKeyboardNowhere(mainWindow: AppWindow): Promise<boolean> {
  if (mainWindow.isDestroyed()) return false
  try {
    return (await mainWindow.page.evaluate(probe, { timeoutMs: PATIENCE_MS })) === true
  } catch {
    return false
  }
}
