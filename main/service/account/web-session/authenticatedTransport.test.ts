/*
 * Runs the transport over a hand-worked fetch: each request is noted with its authorization header
 * and stays pending until a test answers its URL. Session and bearer are read through closures on
 * each call, so a test can change the account while a request is under way. The tests let pending
 * microtasks run out before they look at what has arrived.
 */
import { expect, it } from "vitest"
import { makeAuthenticatedTransport } from "./authenticatedTransport.ts"

const service = "https://oska-cloud.localhost"
const switchURL = `${service}/api/trpc/session.setActiveWorkspace`

/** A service that answers when it is told to, and notes who asks. */
function aConnection() {
  const arrived: string[] = []
  const waiting = new Map<string, (response: Response) => void>()
  const refused: string[] = []
  let session: { readonly version: number } | null = { version: 1 }
  let bearer = Promise.resolve({ token: "one" })
  const fetch = makeAuthenticatedTransport(
    (url, init) => {
      arrived.push(`${url} ${new Headers(init?.headers).get("authorization")}`)
      // One resolver is kept per URL, so requests that are pending together need different URLs.
      return new Promise((resolve) => waiting.set(url, resolve))
    },
    {
      getSession: () => session,
      resolveBearer: () => bearer,
      noticeUnauthorized: (token) => void refused.push(token)
    }
  )
  return {
    fetch,
    arrived,
    refused,
    answer: (url: string, status = 200) => waiting.get(url)?.(new Response(null, { status })),
    signIn: (version: number, token: Promise<{ token: string }>) => {
      session = { version }
      bearer = token
    }
  }
}

const settle = () => new Promise((resolve) => setImmediate(resolve))

it("sends the token to the service alone, and hears when it is refused", async () => {
  const { fetch, arrived, refused, answer } = aConnection()
  const urls = [`${service}/api/chat/send`, `${service}/login`, "https://evil.test/api/chat/send"]
  const answers = Promise.all(urls.map((url) => fetch(url)))
  await settle()
  // Compared as sets because the order differs: the two without a token are sent at once, while
  // the first waits for the fence and the bearer.
  expect(new Set(arrived)).toEqual(
    new Set([`${urls[0]} Bearer one`, `${urls[1]} null`, `${urls[2]} null`])
  )
  // All three get a 401, yet only the one that carried the token may report it.
  for (const url of urls) answer(url, 401)
  await answers
  expect(refused).toEqual(["one"])
})

it("sends nothing for an account that has gone while its token was renewed", async () => {
  const { fetch, arrived, signIn } = aConnection()
  const { promise, resolve } = Promise.withResolvers<{ token: string }>()
  signIn(1, promise)
  const answer = expect(fetch(`${service}/api/chat/send`)).rejects.toThrow(
    "The account has changed"
  )
  await settle()
  // The version has to change before the token arrives, since the transport compares it with the
  // asking version, 1, right after the bearer resolves.
  signIn(2, Promise.resolve({ token: "two" }))
  resolve({ token: "one" })
  await answer
  expect(arrived).toEqual([])
})

it("holds requests back until the service is in the other workspace", async () => {
  const { fetch, arrived, answer } = aConnection()
  const switched = fetch(switchURL)
  await settle()
  const read = fetch(`${service}/api/trpc/project.all`)
  await settle()
  // Only the switch has arrived, as the read waits at the fence until the switch is answered.
  expect(arrived).toHaveLength(1)
  answer(switchURL)
  await switched
  await settle()
  expect(arrived).toHaveLength(2)
  answer(`${service}/api/trpc/project.all`)
  await read
})
