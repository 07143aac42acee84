/*
 * Plays two people in one app: the first shares a skill with a colleague, signs out, and the
 * colleague signs in, switches the skill on and uses it in a new chat. The last answer carries the
 * skill's own words, which shows that it reached the model's side.
 */
import { journey } from "./driver/journey.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"

journey("share a skill, and let a colleague's questions use it", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await openAccountPage(app, "Skills")
  await page.getByRole("button", { name: "More for “House style”" }).click()
  await page.getByRole("menuitem", { name: "Share…" }).click()
  await page.getByRole("button", { name: "Add people and groups" }).click()
  await page.getByRole("checkbox", { name: "Idris Okafor" }).click()
  await page.getByRole("button", { name: "Share", exact: true }).click()
  // The colleague's entry shows that the share has gone through; only then is the dialog closed
  // and the account left.
  await page.getByRole("combobox", { name: "What Idris Okafor may do" }).waitFor()
  await page.keyboard.press("Escape")

  await app.signOut()
  await (await app.signInScreen()).signInAsColleague()
  await openAccountPage(app, "Skills")
  const received = page.getByRole("region", { name: "Shared with you" })
  await received.getByRole("switch", { name: "Use “House style”" }).click()
  await page.getByRole("button", { name: "New chat" }).click()
  const message = page.getByRole("textbox", { name: "Message" })
  // Typed key by key, so that the list of options can open and narrow as it would for a person.
  await message.pressSequentially("/house")
  await page.getByRole("option", { name: /^House style/ }).click()
  await message.pressSequentially("How long does an open soft cheese keep?")
  await page.keyboard.press("Enter")
  await page.getByText("Short sentences. Say “we”.").waitFor()
})
