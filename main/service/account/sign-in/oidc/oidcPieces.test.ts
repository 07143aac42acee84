/*
 * Checks the small pieces of the sign-in on their own, without a server or a real issuer. Pure
 * functions run through tables of input and result, where null or an error type stands for a
 * refusal. The gate and the organization list run as Effect programs on the test clock, where time
 * passes only when a test adjusts it.
 */
import { it as effectIt } from "@effect/vitest"
import { Effect, Fiber } from "effect"
import { TestClock } from "effect/testing"
import { describe, expect, it } from "vitest"
import { classifyOAuthErrorCode } from "./classifyOAuthErrorCode.ts"
import { decodeBase64UrlToBytes, decodeJwtClaims } from "./jwt.ts"
import { listAllOrganizations } from "./listAllOrganizations.ts"
import type { IssuerProbe, ProbeAnswer } from "./probeIssuer.ts"
import { RefreshGate } from "./RefreshGate.ts"
import { renderCallbackPage } from "./renderCallbackPage.ts"
import { routeCallbackRequest } from "./routeCallbackRequest.ts"

// The number is the count of bytes, null a refusal. Padding and the signs of plain base64 are
// refused, and so is "abcde": its fifth character adds 6 bits, too few for a byte. Six characters
// hold 36 bits, which give 4 bytes.
it.each([
  ["", null],
  ["ab==", null],
  ["a+b/", null],
  ["abcde", null],
  ["aGVsbA", 4]
])("reads the base64url text %j", (text, length) => {
  expect(decodeBase64UrlToBytes(text)?.length ?? null).toBe(length)
})

/**
 * Header and signature are single letters, so `decodeJwtClaims` has to read the claims without
 * checking either.
 */
const aToken = (payload: unknown): string =>
  `h.${Buffer.from(JSON.stringify(payload)).toString("base64url")}.s`

// A payload that is no object refuses the whole token, but a claim of the wrong kind is dropped
// alone: the fourth token loses `sub`, `aud` and `exp` and keeps its empty `nonce`.
it.each([
  { token: "a.b.c.d", claims: null },
  { token: "h..s", claims: null },
  { token: aToken([1]), claims: null },
  { token: aToken({ sub: "", nonce: "", aud: [1], exp: "soon" }), claims: { nonce: "" } },
  { token: aToken({ sub: "u", exp: 9, aud: ["a"] }), claims: { sub: "u", exp: 9, aud: ["a"] } }
])("reads the claims of $token", ({ token, claims }) => {
  expect(decodeJwtClaims(token)).toEqual(claims)
})

// The status decides only for some codes: `invalid_grant` stays terminal even with a 500, while
// `server_error` is transient with a 503 and an invalid response without a status.
it.each([
  ["invalid_grant", 500, "terminal_grant"],
  ["not_allowed", 400, "not_allowed"],
  ["server_error", 503, "transient"],
  ["server_error", undefined, "invalid_response"]
] as const)("takes %s with %s for %s", (code, status, errorClass) => {
  expect(classifyOAuthErrorCode(code, status)).toBe(errorClass)
})

// Method, host and path are checked before the query, so a wrong one gives "not_found" whatever
// the `state`. "invalid" is left for the right path with no `state` or with two.
it.each([
  { target: "/callback?state=a&code=b", type: "callback" },
  { target: "/callback?state=a&state=b", type: "invalid" },
  { target: "/callback", type: "invalid" },
  { target: "/elsewhere?state=a", type: "not_found" },
  { target: "/callback?state=a", method: "POST", type: "not_found" },
  // What a page reaches that has turned its own name into this machine's address.
  { target: "/callback?state=a", host: "evil.example:5000", type: "not_found" }
])("$method $host $target", ({ target, type, method = "GET", host = "127.0.0.1:5000" }) => {
  expect(routeCallbackRequest({ method, host, target }).type).toBe(type)
})

it("writes a page that takes no text for markup", () => {
  const page = renderCallbackPage("ar", { title: "<b>", description: '"&' })
  expect(page).toContain('<html lang="ar" dir="rtl">')
  expect(page).toContain("<h1>&lt;b&gt;</h1><p>&quot;&amp;</p>")
})

/**
 * For "timed_out" the question never ends, so the time limit of the code under test has to end it.
 */
const probeWith = (answer: ProbeAnswer): IssuerProbe => ({
  resolves: () => Effect.succeed(answer.type !== "dns_unresolved"),
  ask: () => (answer.type === "timed_out" ? Effect.never : Effect.succeed(answer))
})

describe("the gate for refreshes", () => {
  effectIt.effect.each([
    { probe: { type: "response", status: 200 }, outcome: "allowed" },
    { probe: { type: "dns_unresolved" }, outcome: "dns_unresolved" },
    { probe: { type: "timed_out" }, outcome: "issuer_unreachable" }
  ] as const)("after a sleep: $probe.type", ({ probe, outcome }) =>
    Effect.gen(function* () {
      const gate = new RefreshGate({ isOnline: () => true, probe: probeWith(probe) })
      yield* gate.suspend
      expect(yield* gate.wait("https://issuer.example/")).toBe("suspended")
      yield* gate.wake
      // Forked, because the test clock stands still: joined at once, a probe that never answers
      // would block the test before the clock could move.
      const waiting = yield* Effect.forkChild(gate.wait("https://issuer.example/"))
      // Longer than the 3 seconds that `probeIssuerAt` gives a question.
      yield* TestClock.adjust("5 seconds")
      expect(yield* Fiber.join(waiting)).toBe(outcome)
      // The probe still gives the same answer, yet the gate opens: a bad answer holds refreshes
      // back for a limited time only.
      yield* TestClock.adjust("1 minute")
      expect(yield* gate.wait("https://issuer.example/")).toBe("allowed")
    })
  )
})

effectIt.effect("stops reading organizations that never end", () =>
  Effect.gen(function* () {
    // Each page has one item and names a next cursor, so the list can end only by the function's
    // own limit, here after 50 pages.
    const organizations = yield* listAllOrganizations<number, never>((cursor = 0) =>
      Effect.succeed({
        items: [{ id: String(cursor), name: "", customDomain: null }],
        nextCursor: cursor + 1
      })
    )
    expect(organizations).toHaveLength(50)
  })
)
