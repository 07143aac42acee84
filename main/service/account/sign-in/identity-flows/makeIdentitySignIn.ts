/*
 * Carries out the single steps of a sign-in against the identity client and says where each one
 * leads, without keeping state of its own. An attempt holds all that the next step needs: its
 * flow, the time limit and, where it applies, a token or the way to resume. `submit` sends a form
 * through `answer` and turns refusals and expiry back into forms. Wherever a token first appears,
 * `enter` asks about a second factor before the token counts as a session.
 */
import { Effect } from "effect"
import { randomBytes } from "node:crypto"
import type { FormSubmission } from "#shared/desktop/account/index.ts"
import type {
  BrowserAttempt,
  FormAttempt,
  Resume,
  SignInAttempt
} from "../state/DesktopAuthState.ts"
import { AuthInvariantError } from "./AuthInvariantError.ts"
import { getProviders } from "./getProviders.ts"
import { getVerification, type FlowResult } from "./getVerification.ts"
import {
  IdentityFailure,
  readExpiry,
  readProviderRedirect,
  type IdentityClient
} from "./IdentityClient.ts"
import { csrfTokenOf, getInputValue, type IdentityFlow } from "./identityFlow.ts"
import { toValidationFlow } from "./toValidationFlow.ts"
import { twoFactorBody } from "./twoFactorBody.ts"

/** Where a step leads: to another form, into the browser, or to a session. */
export type StepOutcome =
  | { readonly type: "form"; readonly attempt: FormAttempt; readonly isExpired?: boolean }
  | { readonly type: "browser"; readonly attempt: BrowserAttempt; readonly url: string }
  | { readonly type: "session"; readonly token: string }
  | { readonly type: "restart" }

/**
 * What callers have to handle: a call to the service that failed, or an answer or attempt that
 * lacks something the step relies on.
 */
export type StepFailure = IdentityFailure | AuthInvariantError

/**
 * Ten minutes, 600,000 ms. It applies to a new attempt and once more when the user leaves for the
 * browser.
 */
const ATTEMPT_LIFESPAN_MS = 10 * 60 * 1000

export function makeAttempt(now: number): SignInAttempt {
  // 32 random bytes give 43 characters that need no escaping in a URL. The id has to be hard to
  // guess, since a link from the browser is matched by it.
  const id = randomBytes(32).toString("base64url")
  return { type: "Loading", id, startedAt: now, expiresAt: now + ATTEMPT_LIFESPAN_MS }
}

/** The steps of the identity service's flows. `callbackURL` is where a provider's sign-in comes back. */
export function makeIdentitySignIn(
  client: IdentityClient,
  callbackURL: (attemptId: string) => string
) {
  /** The first form of a new attempt. */
  const begin = Effect.fnUntraced(function* (
    { id, startedAt, expiresAt }: SignInAttempt,
    method: "login" | "register"
  ) {
    // Only what all kinds of attempt share; the "Loading" type stays behind.
    const frame = { id, startedAt, expiresAt }
    if (method === "login") {
      const flow = yield* client.createLogin(callbackURL(id))
      return toForm({ ...frame, type: "Login", flow })
    }
    // The callback is given when the flow is created, for a registration as for a login, because
    // the user may pick a provider on either form.
    const flow = yield* client.createRegistration(callbackURL(id))
    return toForm({ ...frame, type: "Registration", flow, email: "" })
  })

  /** The token is good only after the second factor, for those who have one. */
  const enter = Effect.fnUntraced(function* (attempt: SignInAttempt, token: string) {
    if (!(yield* client.wantsSecondFactor(token))) {
      return { type: "session", token } satisfies StepOutcome
    }
    // The token goes into the attempt, because the second factor is sent with it and a renewed
    // flow may need it again.
    const flow = yield* client.createSecondLogin(token)
    const { id, startedAt, expiresAt } = attempt
    return toForm({ id, startedAt, expiresAt, type: "TwoFactor", flow, token })
  })

  /** What a login or a registration ended with, and by which way to go on once an address is verified. */
  const follow = Effect.fnUntraced(function* (
    attempt: SignInAttempt,
    result: FlowResult,
    resume: Resume
  ) {
    // Comes before the token is required: a registration may end with an address to verify and no
    // token, and that is a form, not a failure.
    const verification = getVerification(result)
    if (!verification) return yield* enter(attempt, yield* requireToken(result))
    const { session_token: token } = result
    const flow = yield* client.readVerification(verification.flowId)
    const { id, startedAt, expiresAt } = attempt
    // A token that came along is kept for after the verification and spares a second login.
    // Without one, the caller's `resume` says how to go on.
    return toForm({
      id,
      startedAt,
      expiresAt,
      type: "Verification",
      flow,
      email: verification.email ?? null,
      resume: token ? { type: "Session", token } : resume
    })
  })

  // The address and password go into `resume`, so that a login halted by a verification can be
  // repeated without asking the user again.
  const logIn = Effect.fnUntraced(function* (
    attempt: SignInAttempt,
    flow: IdentityFlow,
    email: string,
    password: string
  ) {
    const body = { method: "password", identifier: email, password, ...csrfTokenOf(flow) }
    const result = yield* client.updateLogin(flow.id, body)
    return yield* follow(attempt, result, { type: "Password", email, password })
  })

  // With a token only the second factor is left to ask about. After a bare identifier there is no
  // password to repeat, so the login restarts.
  const resumeAfterVerification = Effect.fnUntraced(function* (
    attempt: SignInAttempt,
    resume: Resume
  ) {
    if (resume.type === "Session") return yield* enter(attempt, resume.token)
    if (resume.type === "Login") return { type: "restart" } satisfies StepOutcome
    // The password goes to a new login flow. No callback is given, as this login doesn't leave for
    // a browser.
    const flow = yield* client.createLogin()
    return yield* logIn(attempt, flow, resume.email, resume.password)
  })

  const goToProvider = Effect.fnUntraced(function* (attempt: FormAttempt, wanted: string) {
    const { flow, id, startedAt } = attempt
    // The choice has to be among those the flow offers; this also tells whether the method is oidc
    // or saml.
    const provider = getProviders(flow).find(({ provider }) => provider === wanted)
    if (!provider) return yield* new AuthInvariantError({ code: "provider_not_available" })
    const exchangeCode = flow.session_token_exchange_code
    // Checked before the update: without this half, the code that the browser brings back couldn't
    // be exchanged.
    if (!exchangeCode) return yield* new AuthInvariantError({ code: "missing_exchange_code" })
    const { method } = provider
    const body = { method, provider: wanted, ...csrfTokenOf(flow) }
    const update =
      attempt.type === "Registration"
        ? client.updateRegistration(flow.id, body)
        : client.updateLogin(flow.id, body)
    // Leaving for the provider is how this update succeeds, and the service says it with an error.
    const url = yield* update.pipe(
      Effect.as(null),
      Effect.catch((failure) =>
        Effect.flatMap(readProviderRedirect(failure), (url) =>
          url ? Effect.succeed(url) : Effect.fail(failure)
        )
      )
    )
    // Null means that the update went through without an error, and so without an address to open.
    if (!url) return yield* new AuthInvariantError({ code: "missing_provider_redirect" })
    // The time in the browser counts anew. An attempt begun at 0 that leaves after 540,000 ms
    // lasts until 1,140,000, not 600,000.
    const expiresAt = Date.now() + ATTEMPT_LIFESPAN_MS
    return {
      type: "browser",
      url,
      attempt: { id, startedAt, expiresAt, type: "Browser", exchangeCode }
    } satisfies StepOutcome
  })

  // Each case sends one update for the attempt's flow, with its CSRF token if it has one. Failures
  // pass through untouched, as `submit` sorts them.
  const answer = Effect.fnUntraced(function* (attempt: FormAttempt, command: FormSubmission) {
    const { flow } = attempt
    switch (command.type) {
      case "submit_identifier": {
        const identifier = command.identifier.trim()
        const body = { method: "identifier_first", identifier, ...csrfTokenOf(flow) }
        const result = yield* client.updateLogin(flow.id, body)
        return yield* follow(attempt, result, { type: "Login" })
      }
      case "submit_password": {
        // Read from the flow and not from the command, so the password goes with the identifier
        // that the form was built for.
        const identifier = getInputValue(flow, "identifier")
        if (!identifier) return yield* new AuthInvariantError({ code: "missing_identifier" })
        return yield* logIn(attempt, flow, identifier, command.password)
      }
      case "submit_registration": {
        const { email, firstName: first, lastName: last, password } = command
        const body = { method: "password", password, traits: { email, name: { first, last } } }
        const result = yield* client.updateRegistration(flow.id, { ...body, ...csrfTokenOf(flow) })
        return yield* follow(attempt, result, { type: "Password", email, password })
      }
      case "submit_verification": {
        const code = command.code.trim()
        const next = yield* client.updateVerification(flow.id, { code, ...csrfTokenOf(flow) })
        // Any other state shows the form again on the flow that came back, with whatever messages
        // it brings. The check of the type also gives access to `resume`.
        if (attempt.type !== "Verification" || next.state !== "passed_challenge") {
          return toForm({ ...attempt, flow: next })
        }
        return yield* resumeAfterVerification(attempt, attempt.resume)
      }
      case "resend_verification": {
        // The attempt's address comes first; if it is null, the flow's own input is used.
        const email =
          (attempt.type === "Verification" && attempt.email) || getInputValue(flow, "email")
        if (!email) return yield* new AuthInvariantError({ code: "missing_identifier" })
        const next = yield* client.updateVerification(flow.id, { email, ...csrfTokenOf(flow) })
        return toForm({ ...attempt, flow: next })
      }
      case "submit_two_factor": {
        // Only this kind of attempt holds the token that the code has to be sent with.
        if (attempt.type !== "TwoFactor") {
          return yield* new AuthInvariantError({ code: "missing_two_factor_token" })
        }
        const body = twoFactorBody(flow, command.method, command.code)
        const result = yield* client.updateLogin(flow.id, body, attempt.token)
        // The answer may bring a new token. If it has none, the one from the first factor is used
        // on.
        return { type: "session", token: result.session_token ?? attempt.token } as const
      }
      case "select_provider":
    }
    // Only the choice of a provider gets here, as every other case returns.
    return yield* goToProvider(attempt, command.provider)
  })

  /** The same form on a new flow; what the old one knew already is said again. */
  const renew = Effect.fnUntraced(function* (attempt: FormAttempt, nextId: string | null) {
    // A successor that the service names is read for a verification or a second factor; a login or
    // registration always gets a new flow.
    const flow = yield* Effect.suspend(() => {
      switch (attempt.type) {
        // Only who begins a flow is told the code for the way back from a browser.
        case "Login":
          return client.createLogin(callbackURL(attempt.id))
        case "Registration":
          return client.createRegistration(callbackURL(attempt.id))
        case "Verification":
          return nextId ? client.readVerification(nextId) : client.createVerification
        case "TwoFactor":
      }
      return nextId ? client.readLogin(nextId) : client.createSecondLogin(attempt.token)
    })
    const renewed: FormAttempt = { ...attempt, flow }
    const email = attempt.type === "Verification" ? attempt.email : null
    // A verification created here knows no address yet, so it is sent at once. A flow that was
    // named by id is left as it is.
    if (email && !nextId) {
      return { ...renewed, flow: yield* client.updateVerification(flow.id, { email }) }
    }
    // For a login past its first step, sending the identifier again brings the user back to the
    // choice of methods. An empty one means that the first form is enough.
    const identifier = attempt.type === "Login" ? getInputValue(attempt.flow, "identifier") : ""
    if (!identifier) return renewed
    const again = { type: "submit_identifier", attemptId: attempt.id, identifier } as const
    const outcome = yield* submit(renewed, again)
    // If sending it again leads anywhere but to a form, the plain new form is shown.
    return outcome.type === "form" ? outcome.attempt : renewed
  })

  /** Refused input and an expired flow lead to a form again, everything else fails. */
  const submit = (
    attempt: FormAttempt,
    command: FormSubmission
  ): Effect.Effect<StepOutcome, StepFailure> =>
    answer(attempt, command).pipe(
      Effect.catchTag("IdentityFailure", (failure) =>
        Effect.gen(function* () {
          // Looked at first, because `toValidationFlow` rejects an expired flow like any other
          // failure.
          const expiry = yield* readExpiry(failure)
          if (expiry) {
            const renewed = yield* renew(attempt, expiry.nextFlowId)
            return { type: "form", attempt: renewed, isExpired: true } as const
          }
          const flow = yield* Effect.tryPromise({
            try: () => toValidationFlow(failure.cause),
            // It rejects with the bare cause, so that is wrapped again and callers still meet an
            // IdentityFailure.
            catch: (cause) => new IdentityFailure({ cause })
          })
          // Null means the error holds no form to show, so the failure goes on as it came.
          if (!flow) return yield* failure
          // The code comes only with a new flow, so it is carried over to the refused one.
          // Otherwise choosing a provider after a wrong password would end in
          // "missing_exchange_code".
          const { session_token_exchange_code: code } = attempt.flow
          return toForm({ ...attempt, flow: { session_token_exchange_code: code, ...flow } })
        })
      )
    )

  // `exchange` also passes through `enter`, so a sign-in by a provider can still lead to a
  // second-factor form.
  return {
    begin,
    submit,
    /** `returnCode` is the other half of the code, which the browser brought. */
    exchange: ({ exchangeCode, ...attempt }: BrowserAttempt, returnCode: string) =>
      client.exchange(exchangeCode, returnCode).pipe(
        Effect.flatMap(requireToken),
        Effect.flatMap((token) => enter({ exchangeCode, ...attempt }, token))
      )
  }
}

const toForm = (attempt: FormAttempt): StepOutcome => ({ type: "form", attempt })

/**
 * Null, undefined and an empty token all fail here, so no outcome of type "session" gets an empty
 * token from this path.
 */
const requireToken = ({ session_token: token }: FlowResult) =>
  token ? Effect.succeed(token) : new AuthInvariantError({ code: "missing_session_token" })
