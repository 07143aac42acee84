/*
 * Types one address after another into the dialog for a company's own server, and reads a
 * different reason for each refusal. Then the last refused host is made ready for sign-in, and the
 * app restarts there.
 */
import { companyHost, tenantHost } from "./driver/CloudService.ts"
import { journey } from "./driver/journey.ts"

journey("type a company's server until it is right; the app restarts there", async ({ app }) => {
  const cloud = await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  await page.getByRole("button", { name: "Use your company’s own address" }).click()
  const dialog = page.getByRole("dialog")
  const typeAddress = async (address: string) => {
    await dialog.getByLabel("Address").fill(address)
    await page.keyboard.press("Enter")
  }
  const refusals = [
    ["the harbour", "This is no address of a server."],
    ["nowhere.harbour.localhost", "does not answer as Oska does."],
    [tenantHost, "with an Oska account."],
    [companyHost, "does not let people sign in from this app."]
  ] as const
  // The dialog stays open after a refusal, and fill replaces the address before.
  for (const [address, reason] of refusals) {
    await typeAddress(address)
    await dialog.getByText(reason).waitFor()
  }

  await cloud.openIssuer(3600, companyHost)
  // The same host as in the last refusal, now typed with scheme and path; neither may get in the
  // way.
  await typeAddress(`https://${companyHost}/chat`)
  await dialog.getByRole("button", { name: "Restart and go there" }).click()
  await app.hasRestarted()
  await app.window.shows(companyHost)
  await app.window.shows("Use your company’s sign-in")
})
