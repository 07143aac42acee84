import { Schema } from "effect"
import { SignInMessage, SignInStep } from "./signInSteps.ts"

/** Why a step did not go on, where the identity service itself said nothing. */
const signInProblems = [
  /** No answer came. */
  "offline",
  /** The service cannot answer now. */
  "unavailable",
  /** What was begun is too old; it has been begun anew. */
  "flow_expired",
  /** The service takes what it had accepted before for over. */
  "not_accepted",
  /** People of this organization sign in at another address. */
  "moved",
  /** The service is being worked on. */
  "maintenance",
  /** Whatever else went wrong. */
  "login_failed"
] as const
export type SignInProblem = (typeof signInProblems)[number]

const browserWait = {
  status: Schema.Literal("browser"),
  attemptId: Schema.String,
  /** Milliseconds since 1970. */
  expiresAt: Schema.Number
}

const DesktopAuthView = Schema.Union([
  Schema.Struct({ status: Schema.Literals(["dormant", "checking", "ready"]) }),
  /** The user goes on in the browser. */
  Schema.Struct(browserWait),
  Schema.Struct({ status: Schema.Literal("failed"), reason: Schema.String })
])
/** How far signing in is. */
export type DesktopAuthView = typeof DesktopAuthView.Type

const OidcView = Schema.Union([
  Schema.Struct({ status: Schema.Literals(["dormant", "checking", "ready", "timed_out"]) }),
  Schema.Struct(browserWait),
  Schema.Struct({ status: Schema.Literal("failed"), reason: Schema.String })
])
/** The same for a server that signs people in through an issuer of its own. */
export type OidcView = typeof OidcView.Type

const SignInAttemptView = Schema.Union([
  Schema.Struct({ status: Schema.Literal("loading"), attemptId: Schema.String }),
  Schema.Struct({
    status: Schema.Literal("form"),
    attemptId: Schema.String,
    step: SignInStep,
    messages: Schema.Array(SignInMessage),
    problem: Schema.NullOr(Schema.Literals(signInProblems)),
    /** What was sent last has no answer yet. */
    isSubmitting: Schema.Boolean
  })
])
/** The forms of the attempt that runs. */
export type SignInAttemptView = typeof SignInAttemptView.Type

export const AuthSnapshot = Schema.Struct({
  /** Whether the app's pages or the sign-in screen are shown. */
  status: Schema.Literals(["signed_out", "signed_in"]),
  /**
   * "ory" for the service's own accounts, "oidc" for a server with an issuer of its own, null until the
   * server has said it.
   */
  method: Schema.NullOr(Schema.Literals(["ory", "oidc"])),
  view: DesktopAuthView,
  oidc: OidcView,
  attempt: Schema.NullOr(SignInAttemptView),
  /** Why the last session ended, when its user did not end it. "locked": the key ring did not give it out. */
  sessionEnd: Schema.NullOr(Schema.Literals(["expired", "lost", "locked"])),
  organizationChoice: Schema.Struct({
    /** The user moves to another organization, and may seem to be signed out meanwhile. */
    isSwitching: Schema.Boolean,
    /** Those to choose from, once the user has asked for them. */
    organizations: Schema.NullOr(
      Schema.Array(
        Schema.Struct({
          id: Schema.String,
          name: Schema.String,
          customDomain: Schema.NullOr(Schema.String)
        })
      )
    )
  })
})
/** What pages know of the sign-in. It holds no token, no password and no code. */
export type AuthSnapshot = typeof AuthSnapshot.Type
