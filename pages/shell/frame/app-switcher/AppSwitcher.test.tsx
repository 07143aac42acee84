/*
 * Checks the switcher from the permission answers down to the finished links. One permission is
 * held back as an open promise, which lets the test see the list both before and after the answer
 * comes.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aClientEnv } from "../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { AppSwitcherContainer } from "./AppSwitcherContainer.tsx"

const apps = () => Array.from(document.querySelectorAll("a"), ({ textContent }) => textContent)

// Any permission other than the one for Kelmor is refused at once, so the admin app must be
// missing from both lists.
it("offers the apps that the user may enter, also when the rights come late", async () => {
  const right = Promise.withResolvers<boolean>()
  answerService({
    "user.session": aSession,
    "client.env": aClientEnv,
    "settings.get": () => ({ customLogo: { value: null } }),
    "permission.check": ({ permission }: { readonly permission: string }) =>
      permission === "access_ai_kelmor" && right.promise
  })
  await mount(
    <ExampleAccount>
      <AppSwitcherContainer />
    </ExampleAccount>
  )
  await page.getByRole("button", { name: "Other apps" }).click()
  // The whole list is compared, not just one name: while the answer is out, Kelmor must count as
  // refused.
  await expect.poll(apps).toEqual(["Oska on the web"])
  right.resolve(true)
  await expect.poll(apps).toEqual(["Oska on the web", "AI Kelmor"])
  const kelmor = page.getByRole("link", { name: "AI Kelmor" })
  await expect.element(kelmor).toHaveAttribute("href", "https://oska.test/kelmor")
})
