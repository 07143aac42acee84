import type { Page } from "playwright"
import type { OskaApp } from "./OskaApp.ts"
import { until } from "./until.ts"

/** Opens a page that the account's menu leads to, such as "Skills", in a window of common size. */
export async function openAccountPage(app: OskaApp, name: string): Promise<Page> {
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  const link = page.getByRole("link", { name, exact: true })
  // The menu closes when the page goes on to where its user was last.
  await until(async () => {
    if (!(await link.isVisible())) await page.getByRole("button", { name: /^Account of/ }).click()
    await link.click({ timeout: 2000 })
  })
  await page.getByRole("heading", { name, exact: true }).waitFor()
  return page
}
