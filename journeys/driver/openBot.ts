import type { Page } from "playwright"

/** Goes to the page of one of Nora's bots. Its overview opens beside its thread. */
export async function openBot(page: Page, name = "Market watcher"): Promise<void> {
  await page.setViewportSize({ width: 1400, height: 900 })
  await page.getByRole("tab", { name: "Bots" }).click()
  await page
    .getByRole("region", { name: "Bots" })
    .getByRole("button", { name: new RegExp(`^${name}`) })
    .click()
  await page.getByRole("heading", { name }).waitFor()
}

/** Finds something that the bot has, and opens it beside the thread. */
export async function openBesideBot(page: Page, words: string, title = words): Promise<void> {
  await page.getByRole("button", { name: "New tab" }).first().click()
  await page.getByRole("combobox").fill(words)
  await page.getByRole("option", { name: title }).first().click()
}
