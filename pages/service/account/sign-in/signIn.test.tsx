/*
 * Drives the real forms in a browser and compares the commands that leave them, then checks how a
 * provider gets its icon. SignInExample passes each command to an array, and its snapshot never
 * moves on, so the form stays on its step after sending.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aForm, SignInExample } from "./gallery/SignInExample.tsx"
import { getOpenIDProviderIconName } from "./getOpenIDProviderIconName.ts"

it("sends a registration without stray spaces, and the password as it was typed", async () => {
  const sent: unknown[] = []
  const step = { screen: "registration", method: "register", email: "", providers: [] } as const
  await mount(<SignInExample snapshot={aForm(step)} onCommand={(command) => sent.push(command)} />)
  await userEvent.fill(page.getByLabelText("Work e-mail"), " ada@b.example ")
  // Spaces on both sides here, and just one behind the last name, are expected to be gone from the
  // command; those around and inside the password have to survive.
  await userEvent.fill(page.getByLabelText("First name"), " Ada ")
  await userEvent.fill(page.getByLabelText("Last name"), "Berg ")
  await userEvent.fill(page.getByLabelText(/Password/), " se cret ")
  await userEvent.keyboard("{Enter}")
  // Comparing the whole array also proves that Enter sent one command and not two.
  expect(sent).toEqual([
    {
      type: "submit_registration",
      attemptId: "attempt",
      email: "ada@b.example",
      firstName: "Ada",
      lastName: "Berg",
      password: " se cret "
    }
  ])
})

it("sends a second factor by the method that is shown, and keeps no code", async () => {
  const sent: unknown[] = []
  const step = { screen: "two_factor", methods: ["totp", "backup_code"] } as const
  await mount(<SignInExample snapshot={aForm(step)} onCommand={(command) => sent.push(command)} />)
  // The step offers two methods with "totp" first, so the test switches before it looks for the
  // backup code field.
  await userEvent.click(page.getByRole("button", { name: "Use a backup code" }))
  const field = page.getByLabelText("Backup code")
  await userEvent.fill(field, " a1b2 ")
  await userEvent.keyboard("{Enter}")
  expect(sent).toEqual([
    { type: "submit_two_factor", attemptId: "attempt", method: "backup_code", code: "a1b2" }
  ])
  // The step is still on screen, so an empty field means that the form itself dropped the code
  // after sending it.
  await expect.element(field).toHaveValue("")
})

// "p1" gets its icon through the label alone. "apple" with "Not Google" matches two names, and the
// one earlier in the icon list wins. The "saml" case gets none, although both its texts say
// Google.
it.each([
  { method: "oidc", provider: "p1", label: "Google Workspace", icon: "google" },
  { method: "oidc", provider: "apple", label: "Not Google", icon: "apple" },
  { method: "oidc", provider: "acme", label: "Acme", icon: undefined },
  { method: "saml", provider: "google", label: "Google", icon: undefined }
] as const)("$method $provider $label: $icon", ({ icon, ...provider }) => {
  expect(getOpenIDProviderIconName(provider)).toBe(icon)
})
