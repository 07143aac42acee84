/*
 * Projects the sign-in model and the OIDC state onto the snapshot for pages, without changing
 * either. `view` comes from the machine's state and `attempt` from the forms, each translated on
 * its own. Objects are rebuilt field by field, so that session tokens, flows and exchange codes
 * stay behind; a new field reaches pages only when it is copied here.
 */
import {
  twoFactorMethods,
  type AuthSnapshot,
  type DesktopAuthView,
  type OidcView,
  type SignInAttemptView,
  type SignInStep
} from "#shared/desktop/account/index.ts"
import { buildStep } from "../identity-flows/buildStep.ts"
import { hasInput } from "../identity-flows/identityFlow.ts"
import { readMessages } from "../identity-flows/readMessages.ts"
import type { AttemptState, AuthModel, DesktopAuthState, FormAttempt } from "./DesktopAuthState.ts"

export interface OidcState {
  /**
   * Null gives a null `method` and, just like false, a dormant OIDC view.
   */
  readonly isEnabled: boolean | null
  /** The key store gives back nothing of the last session. */
  readonly authStorageFailure: boolean
  readonly view: OidcView
}

/** What pages may know. */
export function toSnapshot(model: AuthModel, oidc: OidcState): AuthSnapshot {
  const { session, state, attemptState, sessionEnd, organizationChoice } = model
  return {
    status: session ? "signed_in" : "signed_out",
    method: oidc.isEnabled === null ? null : oidc.isEnabled ? "oidc" : "ory",
    view: toView(state),
    oidc: withOidcView(oidc),
    attempt: toAttemptView(attemptState),
    sessionEnd,
    organizationChoice
  }
}

function withOidcView({ isEnabled, authStorageFailure, view }: OidcState): OidcView {
  if (!isEnabled) return { status: "dormant" }
  // A sign-in that runs says more than why the last one is lost.
  const isIdle = view.status === "dormant"
  // With a storage failure, a dormant view turns into "failed", while one that is "checking"
  // passes unchanged.
  return authStorageFailure && isIdle ? { status: "failed", reason: "login_failed" } : view
}

export function toView(state: DesktopAuthState): DesktopAuthView {
  switch (state.type) {
    case "Dormant":
    case "SignInRequired":
      return { status: "dormant" }
    case "Checking":
    case "Exchanging":
      return { status: "checking" }
    case "Browser": {
      // `exchangeCode` is left out on purpose: pages get only the id and the deadline.
      const { id: attemptId, expiresAt } = state.attempt
      return { status: "browser", attemptId, expiresAt }
    }
    case "Ready":
      return { status: "ready" }
    case "Failed":
  }
  return { status: "failed", reason: state.reason }
}

function toAttemptView(state: AttemptState): SignInAttemptView | null {
  if (state.status === "idle") return null
  const { attempt } = state
  if (state.status === "loading") return { status: "loading", attemptId: attempt.id }
  const { problem, isSubmitting } = state
  return {
    status: "form",
    attemptId: attempt.id,
    step: toStep(state.attempt),
    messages: readMessages(state.attempt.flow),
    problem,
    isSubmitting
  }
}

/**
 * The attempt's `resume`, which can hold a password, and the two-factor `token` are not passed on.
 * A further form type needs its own case, or it falls through to the two-factor screen.
 */
function toStep(attempt: FormAttempt): SignInStep {
  switch (attempt.type) {
    case "Login":
      return buildStep("login", attempt.flow)
    case "Registration":
      return buildStep("register", attempt.flow, { email: attempt.email })
    case "Verification":
      return { screen: "verification", email: attempt.email }
    case "TwoFactor":
  }
  // Offers just the methods for which the flow has an input, in the order of `twoFactorMethods`;
  // the list is empty if it has neither.
  return {
    screen: "two_factor",
    methods: twoFactorMethods.filter((method) =>
      hasInput(attempt.flow, method === "totp" ? "totp_code" : "lookup_secret")
    )
  }
}
