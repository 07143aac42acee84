import type { Page } from "playwright"
import { codeClient } from "./CodeClient.ts"

/** Makes a project of the folder and chooses it where coding begins. The composer has the focus then. */
export async function chooseFolder(page: Page, folder: string): Promise<void> {
  await codeClient(page).projects.createLocal.mutate({ rootPath: folder, name: "Notes" })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("combobox", { name: "Project: " }).click()
  await page.getByRole("option", { name: "Notes" }).click()
  await page.getByRole("combobox", { name: "Project: Notes" }).waitFor()
}
