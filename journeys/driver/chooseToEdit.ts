import type { Page } from "playwright"
import { expect } from "vitest"

const entries = ["Undo", "Redo", "Cut", "Copy", "Paste", "Select all"] as const

/** From the app's menu, which people open with its button. Playwright doesn't see what is in it. */
export async function chooseToEdit(page: Page, entry: (typeof entries)[number]): Promise<void> {
  const isMenuOpen = () => page.evaluate(`document.querySelector(":popover-open") !== null`)
  await page.getByRole("button", { name: "Menu", exact: true }).click()
  await expect.poll(isMenuOpen).toBe(true)
  await page.keyboard.press("e")
  for (const _ of entries.slice(0, entries.indexOf(entry))) await page.keyboard.press("ArrowDown")
  await page.keyboard.press("Enter")
  await expect.poll(isMenuOpen).toBe(false)
}
