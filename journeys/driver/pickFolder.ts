import type { Page } from "playwright"
import { clickToClose } from "./clickToClose.ts"
import { findDialog } from "./findDialog.ts"

/** Picks a folder of the user's home in the app's own dialog, which an app without a window shows. */
export async function pickFolder(page: Page, name: string): Promise<void> {
  const dialog = await findDialog(page)
  await dialog.getByRole("option", { name }).click()
  await clickToClose(dialog.getByRole("button", { name: "Choose" }))
}
