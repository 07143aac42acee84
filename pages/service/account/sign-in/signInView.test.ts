/*
 * Tests the two pure functions behind the screen without a form: when two views count as the same,
 * and which view follows from the one shown and a new snapshot. The cases start from a dormant
 * "oidc" snapshot and change just the part under test.
 */
import { expect, it } from "vitest"
import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import { isSameView, nextSignInView, type SignInView } from "./signInView.ts"

const signIn: SignInView = { type: "signIn", isStarting: false }
const browser: SignInView = { type: "browser", attemptId: "a" }
const snapshot: AuthSnapshot = {
  status: "signed_out",
  method: "oidc",
  view: { status: "dormant" },
  oidc: { status: "dormant" },
  attempt: null,
  sessionEnd: null,
  organizationChoice: { isSwitching: false, organizations: null }
}

it.each([
  { a: browser, b: { ...browser }, isSame: true },
  { a: browser, b: { ...browser, attemptId: "b" }, isSame: false },
  { a: signIn, b: { ...signIn, isStarting: true }, isSame: false },
  { a: signIn, b: { ...signIn, type: "timedOut" }, isSame: false },
  { a: { type: "failed" }, b: { type: "failed" }, isSame: true },
  { a: { type: "failed" }, b: { type: "checking" }, isSame: false }
] as const)("$a.type and $b.type: $isSame", ({ a, b, isSame }) => {
  // Asked both ways round, since isSameView branches on its first argument and could otherwise
  // give a different answer when the two are swapped.
  expect(isSameView(a, b)).toBe(isSame)
  expect(isSameView(b, a)).toBe(isSame)
})

// "signIn" has an isStarting flag to raise, so it stays and turns busy. "browser" has none, so the
// check replaces it.
it("shows a check on the button that began it, and otherwise instead of it", () => {
  const checking: AuthSnapshot = { ...snapshot, oidc: { status: "checking" } }
  expect(nextSignInView(signIn, checking, true)).toEqual({ ...signIn, isStarting: true })
  expect(nextSignInView(browser, checking, true)).toEqual({ type: "checking" })
})

/**
 * The method is "ory" because the reason is then read from view, and because "serverNotConfigured"
 * can come up for that method alone.
 */
const failed = (reason: string): AuthSnapshot => ({
  ...snapshot,
  method: "ory",
  view: { status: "failed", reason }
})

// "offline" means that no answer came, which says nothing about the server's setup. "login_failed"
// is not among those reasons, so at a company's server it counts as a missing desktop sign-in.
it.each([
  { reason: "offline", type: "failed" },
  { reason: "login_failed", type: "serverNotConfigured" }
])("$reason at a company's server: $type", ({ reason, type }) => {
  expect(nextSignInView(signIn, failed(reason), false)).toEqual({ type })
})
