/*
 * Moves from one organization to another that lives at its own address, then signs out. The app's
 * log tells which host it went to, and the window tells whether the new organization has really
 * arrived.
 */
import { expect } from "vitest"
import { organizationHost } from "./driver/CloudService.ts"
import { journey } from "./driver/journey.ts"
import { until } from "./driver/until.ts"

journey("enter an organization that has an address of its own, and sign out", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await page.setViewportSize({ width: 1280, height: 800 })
  const openAccountMenu = () => page.getByRole("button", { name: "Nora Lindqvist" }).click()
  const isTold = (words: string) => until(async () => expect(app.log()).toContain(words))
  const home = page.url()
  await page.getByRole("link", { name: "Spring catalogue copy" }).first().click()
  await expect.poll(() => page.url()).not.toBe(home)
  const chat = page.url()

  await openAccountMenu()
  await page.getByRole("button", { name: "Tidewater Studio" }).click()
  await page.getByText("Halden Stadtwerke").waitFor()
  // Must be set before the organization is chosen: the service then answers 421 and names the host
  // it expects, and the app has to move there.
  await (await app.cloud()).disturb({ status: 421, expectedDomain: organizationHost })
  await page.getByText("Halden Stadtwerke").click()
  await isTold(`"toHost":"${organizationHost}"`)

  // The page loads anew from there, and takes an open menu with it.
  await until(async () => {
    const organization = page.getByRole("button", { name: "Halden Stadtwerke" })
    // The loading may close the menu at any moment, so every try opens it again if needed. The
    // short wait below leaves time for further tries.
    if (!(await organization.isVisible())) await openAccountMenu()
    await organization.waitFor({ timeout: 2000 })
  })
  // A chat of the organization before is none of this one's.
  expect(page.url()).not.toBe(chat)
  await app.signOut()
  // Signing out leads away from the organization's own host.
  await isTold('"toHost":"oska-cloud.localhost"')
})
