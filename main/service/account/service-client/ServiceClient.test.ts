/*
 * Runs the real client against a service that `CloudService` starts once for all tests. Each
 * failure is provoked with `disturb` and read back as an `ApiError`, then sorted into offline or
 * not. The tests share that one service, so their order matters.
 */
import { Effect, Logger } from "effect"
import { afterAll, beforeAll, expect, it } from "vitest"
import { fetchWithCookies } from "../../../../desktop-shell/session/fetchWithCookies.ts"
import { PrivateHosts } from "../../../../desktop-shell/session/PrivateHosts.ts"
import { CloudService } from "../../../../journeys/driver/CloudService.ts"
import type { Fault } from "../../../../stand-ins/cloud/Faults.ts"
import { findServiceHost } from "../findServiceHost.ts"
import { isNetworkFailure } from "./requestFailures.ts"
import { ServiceClient } from "./ServiceClient.ts"

/**
 * Finds nothing and keeps nothing, so no call leaves a cookie to the next.
 */
const noCookies = { get: async () => [], set: async () => {}, remove: async () => {} }

let cloud: CloudService
let hosts: PrivateHosts
beforeAll(async () => {
  cloud = await CloudService.start()
  await cloud.welcomeStrangers()
  hosts = new PrivateHosts(findServiceHost(cloud.environment))
})
afterAll(() => cloud.remove())

/**
 * Builds a new client for each call. The empty logger list silences the warning that every failed
 * call logs.
 */
const call = <Value>(
  use: (client: typeof ServiceClient.Service) => Effect.Effect<Value, unknown>
) =>
  Effect.flatMap(ServiceClient, use).pipe(
    Effect.provide([
      ServiceClient.layer({
        fetch: (url, init = {}) => fetchWithCookies(noCookies, hosts, url, init)
      }),
      Logger.layer([])
    ]),
    Effect.runPromise
  )
/**
 * `flip` makes the failure the result, so a call that succeeds by mistake rejects and fails the
 * test.
 */
const failureOf = () =>
  call(({ query }) => Effect.flip(query("user.getDictationVocabulary", undefined)))

it("reads and writes over an encrypted connection to a host that only the app knows", async () => {
  // The read goes through another client than the write, so the word must come from the service.
  await call(({ mutate }) => mutate("user.setDictationVocabulary", ["Rotor"]))
  const words = await call(({ query }) => query("user.getDictationVocabulary", undefined))
  expect(words).toEqual(["Rotor"])
})

// 401 and 421 both come with "UNAUTHORIZED", and only the status keeps a wrong address from
// looking like an expired session. A service that refuses was reached, so only the answer that
// breaks off counts as offline.
it.each<{ when: string; fault: Fault; failure: object; isOffline: boolean }>([
  {
    when: "the session has expired",
    fault: { status: 401 },
    failure: { _tag: "ApiSessionExpired" },
    isOffline: false
  },
  {
    when: "another address serves the account",
    fault: { status: 421 },
    failure: { _tag: "ApiRequestError", code: "UNAUTHORIZED", status: 421, data: {} },
    isOffline: false
  },
  {
    when: "too many calls were made",
    fault: { status: 429 },
    failure: { _tag: "ApiRequestError", code: "TOO_MANY_REQUESTS", status: 429 },
    isOffline: false
  },
  {
    when: "the service is not ready",
    fault: { status: 503 },
    failure: { _tag: "ApiRequestError", code: "SERVICE_UNAVAILABLE", status: 503 },
    isOffline: false
  },
  {
    when: "the answer breaks off",
    fault: { isCut: true },
    failure: { _tag: "ApiRequestError" },
    isOffline: true
  }
])("tells that $when", async ({ fault, failure, isOffline }) => {
  await cloud.disturb(fault)
  const error = await failureOf()
  expect(error).toMatchObject(failure)
  expect(isNetworkFailure(error)).toBe(isOffline)
  // Takes the fault away again, or it would still be set for the next test.
  await cloud.disturb({})
})

// Stays last: nothing here brings the service back.
it("tells that the service is out of reach", async () => {
  await cloud.goAway()
  expect(isNetworkFailure(await failureOf())).toBe(true)
})
