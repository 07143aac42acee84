/*
 * Drives a sign-in by writing each stage into the shared model. A command starts an operation, the
 * identity steps return an outcome, and `follow` turns that into a form, a wait for the browser, a
 * finished session or a new login. The model is also the guard: a submission counts only while a
 * form is shown, and a link only while its attempt waits in the browser. Operations share one
 * fiber handle, and the browser's time limit has another.
 */
import { Clock, Effect, FiberHandle, SubscriptionRef } from "effect"
import type { FormSubmission, SignInProblem } from "#shared/desktop/account/index.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getLogger, trackUnsafe } from "../../../../base/telemetry/index.ts"
import type { AuthModel, BrowserAttempt, FormAttempt } from "../state/DesktopAuthState.ts"
import { AuthInvariantError } from "./AuthInvariantError.ts"
import { classifyAuthCallback } from "./classifyAuthCallback.ts"
import type { IdentityClient } from "./IdentityClient.ts"
import { withoutErrors } from "./identityFlow.ts"
import {
  makeAttempt,
  makeIdentitySignIn,
  type StepFailure,
  type StepOutcome
} from "./makeIdentitySignIn.ts"
import { describeFailure, toSignInProblem } from "./toSignInProblem.ts"

/**
 * The model belongs to the caller, who may change it as well, so the code here reads it afresh
 * before it decides anything.
 */
export interface AttemptParts {
  readonly model: SubscriptionRef.SubscriptionRef<AuthModel>
  readonly client: IdentityClient
  /** Where a provider's sign-in comes back, for an attempt. */
  readonly callbackURL: (attemptId: string) => string
  /** False when no browser opened. */
  readonly openBrowser: (url: string) => Effect.Effect<boolean>
  /** The attempt has led to a session. */
  readonly complete: (attemptId: string, token: string) => Effect.Effect<void>
}

type AuthPath = "login" | "register" | "browser"

const logger = getLogger("desktop_auth")

/** The attempts to sign in with the identity service, of which one runs at most. */
export const makeAttempts = Effect.fnUntraced(function* (parts: AttemptParts) {
  const { model, client, callbackURL, openBrowser, complete } = parts
  // These steps only compute outcomes; writing to the model is left to the functions below.
  const { begin, submit, exchange } = makeIdentitySignIn(client, callbackURL)
  /** What is asked last replaces what still runs. */
  const operation = yield* FiberHandle.make()
  // Has its own handle: run in `operation`, the timer would interrupt the very step that sets it.
  const browserTimeout = yield* FiberHandle.make()

  const read = () => SubscriptionRef.getUnsafe(model)
  // The merge is shallow: a given `state` or `attemptState` replaces the old one whole, and other
  // fields of the model stay.
  const change = (part: Partial<AuthModel>) =>
    SubscriptionRef.update(model, (now) => ({ ...now, ...part }))
  const showForm = (attempt: FormAttempt, problem: SignInProblem | null = null) =>
    change({
      state: { type: "SignInRequired" },
      attemptState: { status: "form", attempt, problem, isSubmitting: false }
    })

  const setFailed = Effect.fnUntraced(function* (
    authPath: AuthPath,
    reason: string,
    error: unknown,
    flowId: string | null
  ) {
    // Going idle also makes `submit` ignore what a form still sends.
    yield* change({ state: { type: "Failed", flowId, reason }, attemptState: { status: "idle" } })
    const fields = describeFailure(error)
    trackUnsafe(TrackingEventName.SIGN_IN_FLOW_DONE, {
      status: "error",
      auth_path: authPath,
      error_type: fields["error"]
    })
    logger.warn("Signing in failed", { ...fields, stage: reason })
  })

  const waitForBrowser = Effect.fnUntraced(function* (attempt: BrowserAttempt, url: string) {
    yield* change({ state: { type: "Browser", attempt }, attemptState: { status: "idle" } })
    // Counted from the attempt's own expiry, not from here: if 2 seconds of 600,000 ms are gone,
    // the timer sleeps 598,000 ms.
    const remainingMs = attempt.expiresAt - (yield* Clock.currentTimeMillis)
    // Suspended, so that the model is read when the time is up and not when the timer is set. If
    // the user has come back or started another attempt by then, nothing happens.
    const lapse = Effect.suspend(() => {
      const { state } = read()
      const isWaiting = state.type === "Browser" && state.attempt.id === attempt.id
      return isWaiting ? setFailed("browser", "timed_out", null, null) : Effect.void
    })
    // The timer runs before the browser is opened, so a slow opening counts against the limit too.
    yield* FiberHandle.run(browserTimeout, Effect.andThen(Effect.sleep(remainingMs), lapse))
    if (!(yield* openBrowser(url))) yield* setFailed("browser", "no_browser", null, null)
  })

  const start = (method: "login" | "register"): Effect.Effect<void> =>
    Effect.gen(function* () {
      // Each start draws a new id, so a link that belongs to an earlier attempt no longer matches.
      const attempt = makeAttempt(yield* Clock.currentTimeMillis)
      yield* change({
        state: { type: "SignInRequired" },
        attemptState: { status: "loading", attempt }
      })
      yield* begin(attempt, method).pipe(
        Effect.flatMap((outcome) => follow(attempt.id, outcome)),
        Effect.catch((error) => setFailed(method, toSignInProblem(error), error, null))
      )
    })

  // Calls itself through `start`: a restart begins a login within the same operation, where a
  // second run on the handle would interrupt it. The empty last case falls out of the switch to
  // that call.
  const follow = (attemptId: string, outcome: StepOutcome): Effect.Effect<void> => {
    switch (outcome.type) {
      case "form":
        return showForm(outcome.attempt, outcome.isExpired ? "flow_expired" : null)
      case "browser":
        return waitForBrowser(outcome.attempt, outcome.url)
      case "session":
        return complete(attemptId, outcome.token)
      case "restart":
    }
    return start("login")
  }

  // Unlike a failed start, a failed step keeps the attempt, so the user can try again on the same
  // flow.
  const answerForm = (attempt: FormAttempt, command: FormSubmission) =>
    submit(attempt, command).pipe(
      Effect.flatMap((outcome) => follow(attempt.id, outcome)),
      // The form stays, with what was typed, and says nothing of an earlier try.
      Effect.catch((error: StepFailure) => {
        logger.warn("A step of the sign-in failed", {
          stage: command.type,
          ...describeFailure(error)
        })
        return showForm({ ...attempt, flow: withoutErrors(attempt.flow) }, toSignInProblem(error))
      })
    )

  const exchangeCode = Effect.fnUntraced(function* (attempt: BrowserAttempt, code: string | null) {
    // Once the state is "Exchanging", a second link with the same id fails the check in
    // `handleCallback`, so a code is exchanged once.
    yield* change({
      state: { type: "Exchanging" },
      attemptState: { status: "loading", attempt }
    })
    // A missing or empty code takes the same way out as a refused exchange, and the service isn't
    // asked.
    const exchanging: Effect.Effect<StepOutcome, StepFailure> = code
      ? exchange(attempt, code)
      : Effect.fail(new AuthInvariantError({ code: "missing_exchange_code" }))
    yield* exchanging.pipe(
      Effect.flatMap((outcome) => follow(attempt.id, outcome)),
      Effect.catch((error) => setFailed("browser", toSignInProblem(error), error, null))
    )
  })

  // `start`, `submit` and `handleCallback` return once the operation is launched; what comes of it
  // shows in the model.
  return {
    start: (method: "login" | "register") =>
      Effect.asVoid(
        Effect.andThen(FiberHandle.clear(browserTimeout), FiberHandle.run(operation, start(method)))
      ),

    submit: Effect.fnUntraced(function* (command: FormSubmission) {
      const { attemptState } = read()
      if (attemptState.status !== "form") return
      const { attempt } = attemptState
      // Clears the last problem and marks the form as busy before the request goes out; `showForm`
      // takes the mark away again.
      yield* change({ attemptState: { ...attemptState, problem: null, isSubmitting: true } })
      yield* FiberHandle.run(operation, answerForm(attempt, command))
    }),

    /**
     * A link has come back from the browser. Any website can send one: it counts once, and only with the
     * id of the attempt that waits for it.
     */
    handleCallback: Effect.fnUntraced(function* (url: URL) {
      const callback = classifyAuthCallback(url)
      const { state } = read()
      const attemptId = url.searchParams.get("state")
      if (callback.type !== "TokenExchange") {
        logger.warn("A link of this kind signs nobody in", { stage: "callback", ...callback })
      } else if (state.type !== "Browser" || state.attempt.id !== attemptId) {
        logger.warn("No sign-in waits for this link", { stage: "callback_ignored" })
      } else {
        // The wait is over, so the timer must not outlive it.
        yield* FiberHandle.clear(browserTimeout)
        const code = url.searchParams.get("code")
        // An error without a code, as in "?state=…&error=denied", leads to a fresh login form.
        // When both are there, the code wins.
        if (!code && url.searchParams.has("error"))
          yield* FiberHandle.run(operation, start("login"))
        else yield* FiberHandle.run(operation, exchangeCode(state.attempt, code))
      }
    }),

    /** For a session that came or ended meanwhile. */
    stop: Effect.andThen(FiberHandle.clear(browserTimeout), FiberHandle.clear(operation))
  }
})
