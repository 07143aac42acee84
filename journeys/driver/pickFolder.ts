import type { Page } from "playwright"
import { expect } from "vitest"

/** Picks a folder of the user's home in the app's own dialog, which an app without a window shows. */
export async function pickFolder(page: Page, name: string): Promise<void> {
  const findDialog = (): Page | undefined =>
    page
      .context()
      .browser()!
      .contexts()
      .flatMap((context) => context.pages())
      .find((other) => other.url().startsWith("data:text/html"))
  await expect.poll(findDialog).toBeDefined()
  const dialog = findDialog()!
  await dialog.getByRole("option", { name }).click()
  await dialog.getByRole("button", { name: "Choose" }).click()
}
