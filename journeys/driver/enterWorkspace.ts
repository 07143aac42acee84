import type { Page } from "playwright"

/** Goes on in another one of Nora's workspaces. */
export async function enterWorkspace(page: Page, from: string, to: string): Promise<void> {
  await page.getByRole("button", { name: "Nora Lindqvist" }).click()
  await page.getByRole("button", { name: from, exact: true }).click()
  await page.getByRole("option", { name: to }).click()
  await page.getByRole("dialog").waitFor({ state: "detached" })
}
