import type { AuthSnapshot, SignInProblem } from "#shared/desktop/account/index.ts"
import type { IdentityFlow } from "../identity-flows/identityFlow.ts"

/** How signing in goes on once the address is verified. */
export type Resume =
  | { readonly type: "Session"; readonly token: string }
  | { readonly type: "Password"; readonly email: string; readonly password: string }
  | { readonly type: "Login" }

interface AttemptFrame {
  /** Random and long: whoever names it has it from this app. */
  readonly id: string
  /** Milliseconds since 1970, as the next. */
  readonly startedAt: number
  /** When the app waits no longer for the browser. */
  readonly expiresAt: number
}

type AttemptForm =
  | { readonly type: "Login"; readonly flow: IdentityFlow }
  | { readonly type: "Registration"; readonly flow: IdentityFlow; readonly email: string }
  | {
      readonly type: "Verification"
      readonly flow: IdentityFlow
      readonly email: string | null
      readonly resume: Resume
    }
  | { readonly type: "TwoFactor"; readonly flow: IdentityFlow; readonly token: string }

/** One try to sign in, with the step that it has come to. */
export type SignInAttempt = AttemptFrame &
  (
    | { readonly type: "Loading" }
    | AttemptForm
    /** `exchangeCode` is half of what the browser's answer is exchanged for. */
    | { readonly type: "Browser"; readonly exchangeCode: string }
  )
export type FormAttempt = AttemptFrame & AttemptForm
export type BrowserAttempt = Extract<SignInAttempt, { readonly type: "Browser" }>

/** Where the machine is; exactly one holds. */
export type DesktopAuthState =
  | { readonly type: "Dormant" | "SignInRequired" | "Checking" | "Exchanging" | "Ready" }
  | { readonly type: "Browser"; readonly attempt: BrowserAttempt }
  | { readonly type: "Failed"; readonly flowId: string | null; readonly reason: string }

/** The forms of the current attempt. Answers to them count only while one is shown. */
export type AttemptState =
  | { readonly status: "idle" }
  | { readonly status: "loading"; readonly attempt: SignInAttempt }
  | {
      readonly status: "form"
      readonly attempt: FormAttempt
      readonly problem: SignInProblem | null
      readonly isSubmitting: boolean
    }

/** Who is signed in, for the main process alone. */
export interface DesktopAuthSession {
  /** Another one for each session; what was begun for one does nothing to the next. */
  readonly version: number
  readonly method: "ory" | "oidc"
  /** Empty for "oidc", whose bearer changes all the time. */
  readonly token: string
}

/** All that the sign-in remembers while it runs. */
export interface AuthModel {
  readonly state: DesktopAuthState
  readonly attemptState: AttemptState
  readonly session: DesktopAuthSession | null
  readonly sessionEnd: AuthSnapshot["sessionEnd"]
  readonly organizationChoice: AuthSnapshot["organizationChoice"]
}

export const dormant: AuthModel = {
  state: { type: "Dormant" },
  attemptState: { status: "idle" },
  session: null,
  sessionEnd: null,
  organizationChoice: { isSwitching: false, organizations: null }
}

/** The attempt that runs, whether the app or the browser shows it. */
export function currentAttempt({ state, attemptState }: AuthModel): SignInAttempt | null {
  if (state.type === "Browser") return state.attempt
  return attemptState.status === "idle" ? null : attemptState.attempt
}
