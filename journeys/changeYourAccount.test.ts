/*
 * Changes an account in its settings: the name, the second factor and finally its removal. Each
 * journey starts signed in and opens a section by the keyboard shortcut. The last one moves the
 * page's clock to make the sign-in look old, and checks that the user returns to the step that was
 * interrupted.
 */
import type { Page } from "playwright"
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"

const account = (page: Page) => page.getByRole("button", { name: /^Account of/ })

async function openSettings(page: Page, section: string): Promise<void> {
  await page.setViewportSize({ width: 1280, height: 800 })
  // The account button shows that the page is up and signed in; a shortcut pressed sooner could be
  // lost.
  await account(page).waitFor()
  await page.keyboard.press("Control+Comma")
  await page.getByRole("navigation", { name: "Settings" }).getByText(section).click()
}

journey("change your name, and turn on a second factor", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openSettings(page, "Account")
  await page.getByLabel("Last name").fill("Berg")
  await page.getByRole("button", { name: "Save" }).click()
  await page.getByText("Your changes are saved.").waitFor()
  await page.getByText("Nora Berg").waitFor()

  await page.getByRole("navigation", { name: "Settings" }).getByText("Security").click()
  await page.getByRole("button", { name: "Turn on" }).click()
  // The page itself tells the code here. It is kept now and used after the wrong one.
  const told = await page.getByText(/Your code is/).innerText()
  // A wrong code must be refused without ending the dialog, so that the right one can follow in
  // the same field.
  await page.getByLabel("Code").fill("0")
  await page.getByRole("button", { name: "Turn on" }).click()
  await page.getByText("The code is invalid.").waitFor()
  await page.getByLabel("Code").fill(/\d+/.exec(told)![0])
  await page.getByRole("button", { name: "Turn on" }).click()
  await page.getByText("The second factor is on.").waitFor()
  await page.getByRole("button", { name: "Turn off" }).waitFor()
})

journey("delete your account: nobody can sign in with it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openSettings(page, "Account")
  await page.getByRole("button", { name: "Delete" }).click()
  const confirm = page.getByRole("button", { name: "Delete account" })
  // The button stays disabled until the address has been typed in as a confirmation.
  expect(await confirm.isDisabled()).toBe(true)
  await page.getByRole("dialog").getByLabel("E-mail address").last().fill("nora@tidewater.example")
  await confirm.click()
  const screen = await app.signInScreen()
  // The same details as before the removal must now be refused.
  await screen.send("Continue", { "Work e-mail": "nora@tidewater.example" })
  await screen.send("Sign in", { Password: "low tide" })
  await app.window.shows("The e-mail or the password is wrong.")
})

journey("sign in again for a delicate change: be where you were", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await openSettings(page, "Security")
  // As if the sign-in were of yesterday.
  const tomorrow = Date.now() + 24 * 60 * 60 * 1000
  // Set after the settings are open, so that just the delicate change meets a sign-in that is a
  // day old.
  await page.clock.setFixedTime(tomorrow)
  await page.getByRole("button", { name: "Turn on" }).click()
  await page.getByRole("button", { name: "Sign in again" }).click()
  const screen = await app.signInScreen()
  // The clock returns to the present before the new sign-in, which would otherwise be measured
  // against tomorrow.
  await page.clock.setFixedTime(Date.now())
  await screen.signIn()
  // The dialog opens by itself after the sign-in, with no further click on “Turn on”.
  await page.getByRole("dialog", { name: "Turn on the second factor" }).waitFor()
  await page.getByLabel("Code").waitFor()
})
