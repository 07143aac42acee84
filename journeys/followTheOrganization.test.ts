import { expect } from "vitest"
import { organizationHost } from "./driver/CloudService.ts"
import { journey } from "./driver/journey.ts"

journey("the organization's data moves to an address of its own", async ({ app }) => {
  await app.startSignedIn("--headless")
  const cloud = await app.cloud()
  await cloud.disturb({ status: 421, expectedDomain: organizationHost })
  await (await app.window.page()).evaluate("location.reload()")
  await expect.poll(() => app.log()).toContain(`"toHost":"${organizationHost}"`)
  await app.window.shows(", Nora")

  await app.end()
  await app.startSignedIn("--headless")
  await app.window.shows(", Nora")
  expect(app.log().match(/organization_domain_used/g)).toHaveLength(1)

  const page = await app.window.page()
  await page.getByRole("button", { name: "Nora Lindqvist" }).click()
  await page.getByRole("button", { name: "Sign out" }).click()
  await expect.poll(() => app.log()).toContain('"toHost":"oska-cloud.localhost"')
})
