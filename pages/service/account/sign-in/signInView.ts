import type { AuthSnapshot } from "#shared/desktop/account/index.ts"

/** What the sign-in shows while it has no form to ask with. */
export type SignInView =
  | {
      readonly type: "signIn" | "timedOut" | "sessionExpired"
      /** The button was pressed, and the browser is about to open. */
      readonly isStarting: boolean
    }
  | { readonly type: "browser"; readonly attemptId: string }
  /** "serverNotConfigured": a company's server no longer tells how people sign in from a desktop. */
  | { readonly type: "checking" | "failed" | "serverNotConfigured" | "hidden" }

/** Whether a person sees the same. */
export function isSameView(a: SignInView, b: SignInView): boolean {
  if (a.type === "browser") return b.type === "browser" && a.attemptId === b.attemptId
  if ("isStarting" in a)
    return a.type === b.type && "isStarting" in b && a.isStarting === b.isStarting
  return a.type === b.type
}

/** `shown` is what stands there now: a check that a button began is told by that button. */
export function nextSignInView(
  shown: SignInView,
  { status, method, view, oidc, sessionEnd }: AuthSnapshot,
  isOwnService: boolean
): SignInView {
  if (status === "signed_in") return { type: "hidden" }
  const now = method === "oidc" ? oidc : view
  switch (now.status) {
    case "browser":
      return { type: "browser", attemptId: now.attemptId }
    case "timed_out":
      return { type: "timedOut", isStarting: false }
    case "failed": {
      const isWithoutAnswer = ["offline", "unavailable", "maintenance"].includes(now.reason)
      if (method === "ory" && !isOwnService && !isWithoutAnswer)
        return { type: "serverNotConfigured" }
      return { type: "failed" }
    }
    case "checking":
      return "isStarting" in shown ? { ...shown, isStarting: true } : { type: "checking" }
    case "ready":
      return { type: "hidden" }
    case "dormant":
  }
  // The service's own form is on its way.
  if (method !== "oidc") return { type: "checking" }
  return { type: sessionEnd ? "sessionExpired" : "signIn", isStarting: false }
}
