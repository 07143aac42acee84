/*
 * Runs the whole sign-in against a local cloud service with its own issuer, from the opened
 * address to the stored tokens. A machine keeps its settings outside the app, so a second scope on
 * the same machine plays a restart. The bearer comes from the one sign-in that the process holds,
 * which is why the scopes follow each other and do not overlap. The tests run live, since servers
 * and token lifetimes need real time.
 */
import { it } from "@effect/vitest"
import { Effect, Logger } from "effect"
import { afterAll, beforeAll, expect } from "vitest"
import { fetchWithCookies } from "../../../../../desktop-shell/session/fetchWithCookies.ts"
import { PrivateHosts } from "../../../../../desktop-shell/session/PrivateHosts.ts"
import { CloudService } from "../../../../../journeys/driver/CloudService.ts"
import { findServiceHost } from "../../findServiceHost.ts"
import { aMachine, startSignIn, type Machine } from "../fixtures/startSignIn.ts"
import { resolveWendleBearer } from "../runningAuth.ts"

const quiet = Logger.layer([])
let cloud: CloudService
beforeAll(async () => {
  cloud = await CloudService.start()
  // So short that questions renew it after a moment.
  await cloud.openIssuer(2)
})
afterAll(() => cloud.remove())

/** Follows the address as a browser does, and chooses the first person there. */
const signInWithBrowser = (machine: Machine) =>
  Effect.promise(async () => {
    const hosts = new PrivateHosts(findServiceHost(cloud.environment))
    const jar = new Map<string, string>()
    // Cookies are kept by name alone, without path or expiry, and removal does nothing. That is
    // enough for a jar that lasts for one sign-in.
    const cookies = {
      get: async () => [...jar].map(([name, value]) => ({ name, value, url: "" })),
      set: async ({ name, value }: { name: string; value: string }) => void jar.set(name, value),
      remove: async () => {}
    }
    const visit = (url: string) => fetchWithCookies(cookies, hosts, url, {})
    const page = await (await visit(machine.opened.at(-1)!)).text()
    // The choices are counted from zero, so the link ending in `/0` is the first person. It is a
    // path, and the host is put before it below.
    const [, choice = ""] = /href="([^"]+\/0)"/.exec(page) ?? []
    return (await visit(`https://oska-cloud.localhost${choice}`)).text()
  })

/**
 * Needs a machine that has opened no address yet, as it waits for exactly one.
 */
const signIn = Effect.fnUntraced(function* (machine: Machine) {
  const app = yield* startSignIn(cloud, machine)
  yield* app.waitFor(({ method }) => method === "oidc")
  yield* app.auth.send({ type: "start", method: "login", source: "test" })
  yield* app.waitFor(({ oidc }) => oidc.status === "browser")
  // `opened` is no part of the app's state, so `waitFor` cannot watch it and it is polled.
  yield* Effect.promise(() => expect.poll(() => machine.opened.length).toBe(1))
  const page = yield* signInWithBrowser(machine)
  expect(page).toContain("You are signed in")
  yield* app.waitFor(({ status }) => status === "signed_in")
  return app
})
const bearer = Effect.promise(() => resolveWendleBearer())
/**
 * The polling itself drives the renewal: each question asks for a token that is still valid for
 * the default 30 seconds.
 */
const renewedAfter = (revision: number) =>
  Effect.promise(() =>
    expect
      .poll(async () => (await resolveWendleBearer()).revision, { timeout: 20_000 })
      .toBeGreaterThan(revision)
  )

it.live("signs in with the browser, renews the tokens, and goes on after a restart", () =>
  Effect.gen(function* () {
    const machine = aMachine()
    yield* Effect.scoped(
      Effect.gen(function* () {
        yield* signIn(machine)
        // Two questions at once must get the same token and revision, not a renewal each.
        const [first, second] = yield* Effect.all([bearer, bearer], { concurrency: 2 })
        expect(first.token?.split(".")).toHaveLength(3)
        expect(second).toEqual(first)
        yield* renewedAfter(first.revision!)
      })
    )
    // A mark that is still there would tell the next start that a renewal never got its answer.
    expect(machine.settings.has("signInTokenRenewal")).toBe(false)
    yield* Effect.scoped(
      Effect.gen(function* () {
        // No browser this time: the token has to come from what the machine's settings kept.
        const { auth } = yield* startSignIn(cloud, machine)
        expect((yield* bearer).token).not.toBeNull()
        yield* auth.send({ type: "sign_out" })
      })
    )
    // Signing out leaves nothing behind, neither the tokens nor the method nor the mark of a
    // pending logout.
    expect(machine.settings.size).toBe(0)
  }).pipe(Effect.provide(quiet))
)

it.live("a page that guesses the port ends no sign-in", () =>
  Effect.gen(function* () {
    const machine = aMachine()
    const { auth, waitFor } = yield* startSignIn(cloud, machine)
    yield* waitFor(({ method }) => method === "oidc")
    yield* auth.send({ type: "start", method: "login", source: "test" })
    yield* Effect.promise(() => expect.poll(() => machine.opened.length).toBe(1))
    const redirect = new URL(machine.opened[0]!).searchParams.get("redirect_uri")
    // Path and host are right and there is one `state`, so only its value is wrong: that gives
    // 400, where a wrong path would give 404.
    const answer = yield* Effect.promise(() => fetch(`${redirect}?state=guessed&code=stolen`))
    expect(answer.status).toBe(400)
    // The condition holds at once, so this reads the present state: the sign-in still waits for
    // its browser.
    expect((yield* waitFor(() => true)).oidc.status).toBe("browser")
  }).pipe(Effect.scoped, Effect.provide(quiet))
)

it.live("says that an answer was lost when the issuer then refuses the old token", () =>
  Effect.gen(function* () {
    const machine = aMachine()
    const before = yield* Effect.scoped(
      Effect.gen(function* () {
        yield* signIn(machine)
        // A copy, because the app goes on writing to the machine's own map.
        return new Map(machine.settings)
      })
    )
    // The app ended after the issuer had answered, and before it stored the answer.
    yield* Effect.scoped(Effect.andThen(startSignIn(cloud, machine), renewedAfter(0)))
    // Puts back the tokens from before the renewal, which the issuer has already exchanged for
    // newer ones.
    machine.settings.clear()
    for (const [key, value] of before) machine.settings.set(key, value)
    // The mark as `readRotation` accepts it, a number and a text; "unknown" means that the app
    // ended before the answer came.
    machine.settings.set("signInTokenRenewal", { since: 0, netError: "unknown" })
    const { waitFor } = yield* startSignIn(cloud, machine)
    // The question only makes the app try the old token. `Effect.exit` keeps its failure from
    // ending the test.
    yield* Effect.exit(Effect.tryPromise(() => resolveWendleBearer()))
    yield* waitFor(({ status }) => status === "signed_out")
    // The way back in, which nobody needed to know so far.
    expect((yield* waitFor(({ method }) => method === "oidc")).sessionEnd).toBe("lost")
  }).pipe(Effect.scoped, Effect.provide(quiet))
)
