/*
 * Runs the whole section in a browser page, with the network and the logout replaced, and clicks
 * through turning the second factor on. The age of the sign-in decides the path: a recent one
 * leads to the picture and the code, an old one to the prompt to sign in again. The fake fetch
 * must be in place before mounting, because the section starts asking for its flow then.
 */
import { Suspense } from "react"
import { afterEach, expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { AccountPagesProvider } from "../../console/AccountPagesProvider.tsx"
import { answerForExamples } from "../../examples/answerForExamples.ts"
import { ExampleAccount } from "../../examples/ExampleAccount.tsx"
import { readAccountReturn } from "../signInAgain.ts"
import { MultiFactorAuthSection } from "./MultiFactorAuthSection.tsx"

const picture = "data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA="
const node = (attributes: object) => ({ messages: [], attributes })
/**
 * With no "totp_unlink" node the factor counts as off, which is why the button says "Turn on".
 */
const flow = {
  id: "f",
  expires_at: "2999-01-01T00:00:00Z",
  ui: {
    nodes: [
      node({ node_type: "img", id: "totp_qr", src: picture }),
      node({ node_type: "text", id: "totp_secret_key", text: { text: "JBSWY3DP" } }),
      node({ node_type: "input", name: "totp_code" })
    ]
  }
}

afterEach(() => vi.unstubAllGlobals())

/** The identity service, with a sign-in that is so many seconds old. */
function answerIdentity(secondsAgo: number): void {
  const session = { authenticated_at: new Date(Date.now() - secondsAgo * 1000) }
  // Whatever is not the session request gets the flow.
  const answer = async (url: string) =>
    Response.json(url.includes("/sessions/whoami") ? session : flow)
  vi.stubGlobal("fetch", answer)
}

async function turnOn(logout = async () => {}): Promise<void> {
  answerForExamples()
  await mount(
    <ExampleAccount logout={logout}>
      <AccountPagesProvider>
        <Suspense>
          <MultiFactorAuthSection />
        </Suspense>
      </AccountPagesProvider>
    </ExampleAccount>
  )
  await page.getByRole("button", { name: "Turn on" }).click()
}

it("shows what an authenticator needs, then asks for its code", async () => {
  answerIdentity(10)
  await turnOn()
  await expect.element(page.getByRole("img", { name: "Code to scan" })).toBeVisible()
  await expect.element(page.getByText("JBSWY3DP")).toBeVisible()
  await page.getByRole("button", { name: "Next" }).click()
  await expect.element(page.getByLabelText("Code")).toHaveFocus()
})

it("has the person sign in again after a while, and remembers the way back", async () => {
  const logout = vi.fn(async () => {})
  // More than a day, far beyond the default window of 15 minutes.
  answerIdentity(100_000)
  await turnOn(logout)
  await page.getByRole("button", { name: "Sign in again" }).click()
  await expect.poll(() => logout.mock.calls.length).toBe(1)
  // The order of these reads matters: the note is there for its owner first, is not given to
  // another user, and is gone afterwards.
  expect(readAccountReturn("nora")).toMatchObject({ page: "security", mfaAction: "enable" })
  expect(readAccountReturn("idris")).toBeNull()
  expect(readAccountReturn("nora")).toBeNull()
})
