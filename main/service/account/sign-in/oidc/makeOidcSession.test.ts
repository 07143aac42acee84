/*
 * Tests how a session renews its tokens when answers come late, get lost or are refused. The
 * issuer is a fake whose refresh puts an unanswered Deferred into a queue; a test forks the
 * request, takes the question from the queue and answers it when it likes. Time is the test clock,
 * so a token ages only by TestClock.adjust, and everything the session stores, revokes or reports
 * as expired is collected for the assertions.
 */
import { it } from "@effect/vitest"
import { Deferred, Effect, Exit, Fiber, Logger, Queue } from "effect"
import { TestClock } from "effect/testing"
import { expect } from "vitest"
import { aMachine } from "../fixtures/startSignIn.ts"
import { SessionStore } from "../session/SessionStore.ts"
import { IssuerFailure, type IssuedTokens, type IssuerClient } from "./IssuerClient.ts"
import { makeOidcSession } from "./makeOidcSession.ts"
import type { OidcTokens } from "./OidcTokens.ts"
import { RefreshGate } from "./RefreshGate.ts"

/** Issued now, by the clock of the test, which begins with 1970. */
const aToken = (person: string, lifeSeconds = 3600, iat = 0): string =>
  `h.${Buffer.from(JSON.stringify({ sub: person, iat, exp: iat + lifeSeconds })).toString("base64url")}.s`

const tokensOf = (person: string, lifeSeconds?: number): OidcTokens => ({
  issuer: "https://issuer.example",
  audience: "a",
  clientId: "c",
  idToken: aToken(person, lifeSeconds),
  refreshToken: `${person} 1`
})

/** An issuer that takes its time: each question waits for an answer of the test. */
const start = Effect.gen(function* () {
  const { settings, secrets } = aMachine()
  const store = new SessionStore(
    {
      getSetting: (key) => settings.get(key),
      setSetting: (key, value) => Boolean(settings.set(key, value)),
      deleteSetting: (key) => void settings.delete(key)
    },
    secrets
  )
  const asked = yield* Queue.unbounded<Deferred.Deferred<IssuedTokens, IssuerFailure>>()
  const revoked: string[] = []
  const expired: unknown[] = []
  // Kept in an object because the client reads it at each call, so a test can swap the answer in
  // the middle.
  const issuer = { prepare: Effect.void as Effect.Effect<void, IssuerFailure> }
  const client = {
    prepare: () => issuer.prepare,
    refresh: () =>
      Effect.suspend(() => {
        const answer = Deferred.makeUnsafe<IssuedTokens, IssuerFailure>()
        Queue.offerUnsafe(asked, answer)
        return Deferred.await(answer)
      }),
    revoke: (_: unknown, token: string) => Effect.sync(() => void revoked.push(token))
  } as unknown as IssuerClient
  const session = yield* makeOidcSession({
    client,
    store,
    gate: new RefreshGate({ isOnline: () => true, probe: null }),
    onExpiry: (expiry) => Effect.sync(() => void expired.push(expiry))
  })
  return { session, store, settings, asked, revoked, expired, issuer }
})

/**
 * Less than the two minutes ahead of its end at which a token is renewed anyway, so this number
 * decides only whether the request waits for the renewal.
 */
const now = { minimumValidityMs: 30_000 }
/**
 * Issued at 3600 seconds and good until 7200, thus fresh at the hour when the tests ask.
 */
const late = { idToken: aToken("ann", 3600, 3600), refreshToken: "ann 2" }
const refused = new IssuerFailure({
  cause: Object.assign(new Error(), {
    name: "ResponseBodyError",
    error: "invalid_grant",
    status: 400
  })
})

it.effect.each([
  { when: "is good", answer: Exit.succeed(late), revoked: ["ann 2"] },
  { when: "is a refusal", answer: Exit.fail(refused), revoked: [] },
  {
    when: "never came",
    answer: Exit.fail(new IssuerFailure({ cause: new Error("net::ERR_TIMED_OUT") })),
    revoked: []
  }
])("gives the next person nothing of a late answer that $when", ({ answer, ...row }) =>
  Effect.gen(function* () {
    const { session, store, settings, asked, revoked, expired } = yield* start
    yield* session.keep(tokensOf("ann"))
    // Ann's token ends at 3600 seconds, so nothing of it remains and the request has to wait for
    // the renewal.
    yield* TestClock.adjust("1 hour")
    const waiting = yield* Effect.forkChild(session.resolveIdToken(now))
    // Taking the question proves that the refresh is under way before the session is cleared;
    // otherwise the renewal might stop earlier and never ask.
    const question = yield* Queue.take(asked)
    // This only yields the effect that would revoke "ann 1" and does not run it, which is why that
    // token is missing from the expected revocations.
    yield* session.clear
    store.clear()
    const ben = { ...tokensOf("ben"), idToken: aToken("ben", 3600, 3600) }
    yield* session.keep(ben)
    // A copy, since the settings themselves are compared with it after the late answer.
    const kept = new Map(settings)
    // Ben's requests do not wait for Ann's issuer.
    expect((yield* session.resolveIdToken(now))?.idToken).toBe(ben.idToken)
    yield* Deferred.done(question, answer)
    yield* Fiber.join(waiting)
    expect((yield* session.resolveIdToken(now))?.idToken).toBe(ben.idToken)
    // Ben's stored settings are unchanged and nobody is told of an expiry. Only the good answer
    // brought a new refresh token, "ann 2", and that one is revoked because its session is gone.
    expect([settings, expired, revoked]).toEqual([kept, [], row.revoked])
  }).pipe(Effect.scoped, Effect.provide(Logger.layer([])))
)

it.effect("blames the connection only for an answer that it has lost", () =>
  Effect.gen(function* () {
    const { session, store, asked, expired, issuer } = yield* start
    yield* session.keep(tokensOf("ann"))
    yield* TestClock.adjust("1 hour")
    const offline = Effect.fail(new IssuerFailure({ cause: new Error("net::ERR_TIMED_OUT") }))
    issuer.prepare = offline
    yield* session.resolveIdToken(now)
    // The preparation failed before the refresh token was sent, so no rotation is marked.
    expect(store.readRotation()).toBeNull()

    issuer.prepare = Effect.void
    // The request is forked because it waits for the very answer that the next line gives. Ann's
    // expired token stays in the session after a failure, so each call starts another renewal.
    const renew = Effect.fnUntraced(function* (failure: IssuerFailure) {
      const waiting = yield* Effect.forkChild(session.resolveIdToken(now))
      yield* Deferred.fail(yield* Queue.take(asked), failure)
      yield* Fiber.join(waiting)
    })
    // Without a resolved name nothing was sent, and the mark goes back to what it was before, here
    // null.
    yield* renew(new IssuerFailure({ cause: new Error("net::ERR_NAME_NOT_RESOLVED") }))
    expect(store.readRotation()).toBeNull()
    // A reset may come after the issuer took the token, so this mark stays, with the time of the
    // attempt: one hour, 3600_000 ms.
    yield* renew(new IssuerFailure({ cause: new Error("net::ERR_CONNECTION_RESET") }))
    expect(store.readRotation()).toEqual({ since: 3600_000, netError: "net::ERR_CONNECTION_RESET" })
    // The refusal now has an explanation: the expiry carries the error of the earlier answer that
    // was lost.
    yield* renew(refused)
    expect(expired).toMatchObject([{ lostRotation: { netError: "net::ERR_CONNECTION_RESET" } }])
  }).pipe(Effect.scoped, Effect.provide(Logger.layer([])))
)

it.effect("renews a token once half of its life is over, however short that is", () =>
  Effect.gen(function* () {
    const { session, asked } = yield* start
    // With a life of 20 seconds the limit is half of it, 10 seconds, as that is less than both the
    // 30 seconds asked for and the two minutes ahead.
    yield* session.keep(tokensOf("ann", 20))
    yield* TestClock.adjust("9 seconds")
    // After 9 seconds 11 remain, which is not below 10, so the first token is given and the issuer
    // is not asked.
    expect(yield* session.resolveIdToken(now)).toMatchObject({ revision: 1 })
    expect(Queue.sizeUnsafe(asked)).toBe(0)
    // At 11 seconds 9 remain, below the limit of 10 for renewing and for waiting alike.
    yield* TestClock.adjust("2 seconds")
    const waiting = yield* Effect.forkChild(session.resolveIdToken(now))
    // With null for the refresh token the session goes on with the old one.
    const renewed = { idToken: aToken("ann", 20, 11), refreshToken: null }
    yield* Deferred.succeed(yield* Queue.take(asked), renewed)
    expect(yield* Fiber.join(waiting)).toMatchObject({ revision: 2 })
  }).pipe(Effect.scoped, Effect.provide(Logger.layer([])))
)
