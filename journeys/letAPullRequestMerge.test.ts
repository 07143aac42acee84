/*
 * Follows a pull request with failed checks until it is merged and its session archived, all from
 * the menu of the session. The switches have an order: merging by itself is refused until the
 * checks are repaired. A second pull request, somebody else's, must be shown without that menu.
 */
import { expect } from "vitest"
import { codeClient } from "./driver/CodeClient.ts"
import { journey } from "./driver/journey.ts"

journey("let a broken pull request be repaired and merged by itself", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 860 })
  await page.getByRole("tab", { name: "Code" }).click()
  await page.getByRole("link", { name: "Deposit for returned jars" }).click()
  await page.getByRole("button", { name: "Pull requests" }).click()
  const title = "Returned jars no longer cost a deposit"
  await page.getByText("#214 · Checks failed").waitFor()
  await page.getByRole("menuitem", { name: `What goes on with “${title}”` }).click()

  const automation = (name: string) => page.getByRole("menuitemcheckbox", { name })
  // Gives the text “true” or “false”, or null if the attribute is missing, not a boolean.
  const isOn = (name: string) => automation(name).getAttribute("aria-checked")
  await automation("Merge by itself").click()
  await automation("The checks have failed. Repair that first.").waitFor()
  // The click must not have turned it on. Otherwise the later click on the same item would turn it
  // off again.
  expect(await isOn("Merge by itself")).toBe("false")

  // Chosen before the merge, as it is the merge that sets it off.
  await automation("Archive the session after the merge").click()
  await automation("Fix by itself").click()
  await page.getByText("#214 · Ready to merge").waitFor()
  await automation("Merge by itself").click()
  await page.getByText("#214 · Merged").waitFor()

  // The path starts with a slash, so the first piece is empty: “/a/b/c” gives “”, “a”, “b” and
  // “c”, and the fourth one is the id.
  const [, , , id = ""] = (await app.window.path()).split("/")
  const { sessions } = codeClient(page)
  await expect.poll(async () => (await sessions.byId.query({ id })).isArchived).toBe(true)
  await page.keyboard.press("Escape")
  await page.keyboard.press("Escape")

  // Somebody else's can be read, and nothing more.
  await page.getByRole("link", { name: "Clashes in the evening timetable" }).click()
  await page.getByText("Room 6 is free then").waitFor()
  await page.getByRole("button", { name: "Pull requests" }).click()
  await page.getByText("!8 · Ready to merge").waitFor()
  expect(await page.getByRole("menuitem", { name: /^What goes on with/ }).count()).toBe(0)
})
