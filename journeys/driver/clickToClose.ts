import type { Locator } from "playwright"

/** Clicks what closes its own window, which can be gone before it has confirmed the click. */
export async function clickToClose(button: Locator): Promise<void> {
  try {
    await button.click()
  } catch (error) {
    if (!button.page().isClosed()) throw error
  }
}
