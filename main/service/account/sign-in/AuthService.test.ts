/*
 * Runs whole sign-ins against one `CloudService` that the tests of this file share. Each test
 * makes its own machine, sends commands through `startSignIn` and waits until a snapshot shows the
 * expected state. The scope around `startSignIn` is one run of the app: closing it and starting
 * again with the same machine acts as a restart, with `machine.settings` carried over. Since the
 * cloud is shared, a test that disturbs it has to undo that itself.
 */
import { it } from "@effect/vitest"
import { Effect, Logger } from "effect"
import { afterAll, beforeAll, expect, vi } from "vitest"
import { CloudService } from "../../../../journeys/driver/CloudService.ts"
import { aMachine, startSignIn } from "./fixtures/startSignIn.ts"
import { handleAuthCallback, reconcileAuthSession, resolveWendleBearer } from "./runningAuth.ts"

let cloud: CloudService
beforeAll(async () => {
  cloud = await CloudService.start()
})
afterAll(() => cloud.remove())

/**
 * Asks anew each time it is yielded, so the same value can be compared before and after a
 * sign-out.
 */
const bearer = Effect.promise(() => resolveWendleBearer())
const quiet = Logger.layer([])

it.live("knows who signed in at the next start, and nobody after a sign-out", () =>
  Effect.gen(function* () {
    const machine = aMachine()
    // The inner scope ends the first run before the second begins; only `machine` and the token
    // read here outlive it.
    const { token } = yield* Effect.scoped(
      Effect.gen(function* () {
        const { signIn } = yield* startSignIn(cloud, machine)
        expect((yield* signIn).status).toBe("signed_in")
        return yield* bearer
      })
    )
    expect(token).toMatch(/^ory_st_/)
    // The session is kept in the settings, but the token must not be readable there as plain text.
    expect(JSON.stringify([...machine.settings])).not.toContain(token)
    yield* Effect.scoped(
      Effect.gen(function* () {
        const { auth } = yield* startSignIn(cloud, machine)
        expect(yield* bearer).toEqual({ token, revision: null })
        yield* auth.send({ type: "sign_out" })
        expect(yield* bearer).toEqual({ token: null, revision: null })
      })
    )
    // A sign-out leaves nothing behind, not even the method that was used.
    expect(machine.settings.size).toBe(0)
  }).pipe(Effect.provide(quiet))
)

it.live("signs in for this run where no key store keeps the session", () =>
  Effect.gen(function* () {
    const machine = aMachine(false)
    const { signIn } = yield* startSignIn(cloud, machine)
    expect((yield* signIn).status).toBe("signed_in")
    // The method may be remembered without a key store, but no entry for the session may be
    // written.
    expect([...machine.settings.keys()]).toEqual(["signInMethod"])
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live("asks to sign in again once the service has ended the session", () =>
  Effect.gen(function* () {
    const machine = aMachine()
    // The first run signs in and closes. The second one below never runs its `signIn`, so being
    // signed in there can only come from the restored session.
    yield* Effect.scoped(Effect.flatMap(startSignIn(cloud, machine), ({ signIn }) => signIn))
    const { waitFor } = yield* startSignIn(cloud, machine)
    yield* waitFor(({ status }) => status === "signed_in")
    // False while the service still knows the session, true once it has ended and the app has let
    // go of it.
    expect(yield* Effect.promise(reconcileAuthSession)).toBe(false)
    yield* Effect.promise(() => cloud.expire("sessions"))
    expect(yield* Effect.promise(reconcileAuthSession)).toBe(true)
    yield* waitFor(({ status }) => status === "signed_out")
    // The way back in, which nobody needed to know so far.
    const { sessionEnd } = yield* waitFor(({ method }) => method === "ory")
    expect(sessionEnd).toBe("expired")
    expect(machine.settings.has("signInToken")).toBe(false)
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live("gives windows that open together one form", () =>
  Effect.gen(function* () {
    const { auth, waitFor } = yield* startSignIn(cloud, aMachine())
    // This only describes the command; each of the three uses below sends it again. With
    // `isFirst`, it counts only while no start is running and no attempt is there.
    const ask = auth.send({ type: "start", method: "login", source: "test", isFirst: true })
    yield* Effect.all([ask, ask], { concurrency: "unbounded" })
    const { attempt } = yield* waitFor(({ attempt }) => attempt?.status === "form")
    yield* ask
    // Leaves time for a second form to appear. Without the pause the comparison could pass before
    // a wrong one shows.
    yield* Effect.sleep(50)
    expect((yield* waitFor(() => true)).attempt).toEqual(attempt)
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live.each([
  { status: 401, problem: "not_accepted" },
  { status: 421, problem: "moved" },
  { status: 423, problem: "maintenance" },
  { status: 503, problem: "unavailable" }
] as const)("says after a wrong password what goes wrong now: $status", ({ status, problem }) =>
  Effect.gen(function* () {
    const hint = { type: "info" }
    const { auth, answer } = yield* startSignIn(cloud, aMachine())
    yield* auth.send({ type: "start", method: "login", source: "test" })
    yield* answer({ type: "submit_identifier", identifier: "nora@tidewater.example" })
    const wrong = yield* answer({ type: "submit_password", password: "high tide" })
    // The error belongs to the answer just given, while the hint stays with the form. After the
    // next answer the hint must remain and the old error be gone.
    expect(wrong.attempt).toMatchObject({ messages: [{ type: "error" }, hint], problem: null })
    yield* Effect.promise(() => cloud.disturb({ status, path: "identity" }))
    const { attempt } = yield* answer({ type: "submit_password", password: "low tide" })
    // Undone before the check, so that a failing expectation does not leave the disturbance to the
    // tests that follow.
    yield* Effect.promise(() => cloud.disturb({}))
    expect(attempt).toMatchObject({ messages: [hint], problem })
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live("takes no answer to a form that is gone", () =>
  Effect.gen(function* () {
    const { auth, waitFor } = yield* startSignIn(cloud, aMachine())
    const start = { type: "start", method: "login", source: "test" } as const
    yield* auth.send(start)
    const { attempt: old } = yield* waitFor(({ attempt }) => attempt?.status === "form")
    yield* auth.send(start)
    // The status alone would not do, as the old form satisfies it too; the wait has to be for
    // another `attemptId`.
    const { attempt: current } = yield* waitFor(
      ({ attempt }) => attempt?.status === "form" && attempt.attemptId !== old?.attemptId
    )
    const late = { attemptId: old!.attemptId, identifier: "idris@northgate.example" }
    yield* auth.send({ type: "submit_identifier", ...late })
    // The late answer names the first attempt, so the second must come out unchanged.
    expect((yield* waitFor(() => true)).attempt).toEqual(current)
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live.each([
  {
    when: "their company is known by the address",
    method: "login",
    first: { type: "submit_identifier", identifier: "ida@halden-stadtwerke.example" },
    provider: "halden"
  },
  {
    when: "a new account was refused",
    method: "register",
    first: { type: "submit_registration", email: "", firstName: "", lastName: "", password: "" },
    provider: "google"
  }
] as const)("lets people go on with a provider once $when", ({ method, first, provider }) =>
  Effect.gen(function* () {
    const machine = aMachine()
    const { auth, answer, waitFor } = yield* startSignIn(cloud, machine)
    yield* auth.send({ type: "start", method, source: "test" })
    const { attempt } = yield* answer(first)
    const { attemptId } = attempt!
    yield* auth.send({ type: "select_provider", attemptId, provider })
    // The command may be done before the browser is asked to open, so this polls until one address
    // has been recorded.
    yield* Effect.promise(() => vi.waitFor(() => expect(machine.opened).toHaveLength(1)))
    const page = yield* Effect.promise(async () => (await fetch(`${machine.opened[0]}/0`)).text())
    const [link = ""] = /wendle:[^"]+/.exec(page) ?? []
    // The link is cut out of HTML, where `&` is written `&amp;`. Left so, every parameter after
    // the first would get a wrong name.
    handleAuthCallback(new URL(link.replaceAll("&amp;", "&")))
    yield* waitFor(({ status }) => status === "signed_in")
  }).pipe(Effect.scoped, Effect.provide(quiet))
)
