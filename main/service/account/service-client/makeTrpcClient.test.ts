/*
 * Checks how the client reads refusals, with prepared responses in place of a network. `aService`
 * hands them out one per request, and each `ask` makes the same query with a new client. A test
 * therefore fixes by its list of answers how many requests may succeed, and `asked` shows where
 * they went.
 */
import { Effect, Logger } from "effect"
import { expect, it } from "vitest"
import { transformer } from "#shared/service/transformer.ts"
import { callProcedures } from "./callProcedures.ts"
import { makeTrpcClient, type TrpcClientOptions } from "./makeTrpcClient.ts"
import { isCloudflareBlock, isNetworkFailure } from "./requestFailures.ts"
import { toEffectClient } from "./toEffectClient.ts"

/** Answers the requests in their order, and notes where they went. */
function aService(...answers: readonly Response[]) {
  const rest = [...answers]
  const asked: string[] = []
  let host = "one.test"
  const ask = (options: Partial<TrpcClientOptions> = {}) => {
    const client = makeTrpcClient({
      // Being a function, it lets a `move` during a call change where the repeated request goes.
      url: () => new URL(`https://${host}/api/trpc`),
      fetch: async (url) => {
        asked.push(url)
        // A request beyond the prepared answers gets a network error instead of hanging.
        return rest.shift() ?? Response.error()
      },
      ...options
    })
    const { user } = toEffectClient(callProcedures(client))
    // `result` turns a failure into a value, so `ask` resolves with either `success` or `failure`.
    return Effect.runPromise(
      Effect.result(user.getDictationVocabulary.query()).pipe(Effect.provide(Logger.layer([])))
    )
  }
  return { ask, asked, move: (domain: string) => void (host = domain) }
}

const asJson = (body: object, status = 200) => Response.json(body, { status })
const anAnswer = (value: unknown) => asJson({ result: { data: transformer.serialize(value) } })
/**
 * The response itself has status 400 each time, so a 401 or 421 in a failure can only come from
 * `httpStatus` in the body.
 */
const aRefusal = (data: object) =>
  asJson({ error: transformer.serialize({ message: "No", code: -32001, data }) }, 400)

// In the last case "unauthorized" is no known code and "401" is text, not a number. Both are
// dropped, and only `path` is left as data.
it.each([
  {
    when: "the session has expired",
    data: { code: "UNAUTHORIZED", httpStatus: 401 },
    failure: { _tag: "ApiSessionExpired" }
  },
  {
    when: "the address is wrong",
    data: { code: "UNAUTHORIZED", httpStatus: 421, expectedDomain: "two.test" },
    failure: { code: "UNAUTHORIZED", status: 421, data: { expectedDomain: "two.test" } }
  },
  {
    when: "the service speaks of what no client knows",
    data: { code: "unauthorized", httpStatus: "401", path: "x" },
    failure: { data: { path: "x" } }
  }
])("tells that $when", async ({ data, failure }) => {
  const result = await aService(aRefusal(data)).ask()
  const {
    _tag,
    code,
    status,
    data: rest
  } = { ...(result as { failure: object }).failure } as Record<string, unknown>
  // What a case does not name is expected to be undefined, so a stray code, status or data fails
  // the test.
  expect({ _tag, code, status, data: rest }).toEqual({
    _tag: "ApiRequestError",
    code: undefined,
    status: undefined,
    data: undefined,
    ...failure
  })
})

const misdirected = () =>
  aRefusal({ code: "UNAUTHORIZED", httpStatus: 421, expectedDomain: "two.test" })

it("asks again where the service wants the account's requests, once", async () => {
  // Each `ask` uses up two answers. The first is refused at "one.test" and served at "two.test";
  // the second starts at "two.test", since the move lasts, and gives up after its second refusal.
  const { ask, asked, move } = aService(
    misdirected(),
    anAnswer(["Rotor"]),
    misdirected(),
    misdirected()
  )
  const applyExpectedDomain = (domain: string) => {
    move(domain)
    return true
  }
  expect(await ask({ applyExpectedDomain })).toMatchObject({ success: ["Rotor"] })
  expect(await ask({ applyExpectedDomain })).toMatchObject({ failure: { status: 421 } })
  expect(asked.map((url) => new URL(url).host)).toEqual([
    "one.test",
    "two.test",
    "two.test",
    "two.test"
  ])
})

// Of these, only a 403 with "cf-ray" and no challenge is a block.
it.each([
  { what: "a block", status: 403, headers: { "cf-ray": "8a" }, isBlock: true },
  {
    what: "a challenge",
    status: 403,
    headers: { "cf-ray": "8a", "cf-mitigated": "Challenge" },
    isBlock: false
  },
  { what: "somebody else's page", status: 403, headers: {}, isBlock: false },
  { what: "a page of a broken proxy", status: 502, headers: { "cf-ray": "8a" }, isBlock: false }
])("knows $what", async ({ status, headers, isBlock }) => {
  const page = new Response("<h1>Sorry</h1>", {
    status,
    headers: { ...headers, "content-type": "text/html; charset=UTF-8" }
  })
  const result = (await aService(page).ask()) as { failure: unknown }
  expect(isCloudflareBlock(result.failure)).toBe(isBlock)
  // Somebody did answer, so no page counts as a lost connection.
  expect(isNetworkFailure(result.failure)).toBe(false)
})

it.each([
  { status: 413, type: "text/html", code: "PAYLOAD_TOO_LARGE" },
  { status: 503, type: "text/plain", code: "SERVICE_UNAVAILABLE" }
])("tells a gateway's $status from a lost connection", async ({ status, type, code }) => {
  const headers = { "content-type": type, "retry-after": "7" }
  const result = await aService(new Response("Sorry", { status, headers })).ask()
  const data = { rateLimit: { retryAfterSeconds: 7 } }
  // `shape` is there only when the client could read the answer as a refusal by the service. The
  // header's "7" has become the number 7.
  expect(result).toMatchObject({ failure: { code, status, data, cause: { shape: {} } } })
})
