/*
 * Runs verifyServer against real local servers, each with a door that answers requests in place of
 * the server or lets them through. The first table covers each sign-in method, the second the
 * troubles that come with INVALID, and the last test a server that no longer listens.
 */
import { expect, it } from "vitest"
import { startServer, type Door } from "./fixtures/startServer.ts"
import { verifyServer } from "./verifyServer.ts"

/**
 * Returning undefined lets the request through to the server behind the door.
 */
const guarded: Door = ({ url, headers }) => {
  // Discovery asks at other paths than /mcp, and this 404 tells it that there is no metadata. So a
  // guarded server without sign-in ends as HTTP or INVALID_HTTP.
  if (new URL(url).pathname !== "/mcp") return new Response(null, { status: 404 })
  return headers.get("x-key") === "pier" ? undefined : new Response(null, { status: 401 })
}

/** One that lets people sign in, and either takes new clients or doesn't. */
const withSignIn =
  (registration: object): Door =>
  (request) => {
    const { origin, pathname } = new URL(request.url)
    // The beginning of the path is enough, since a client may append the server's own path to the
    // well-known one.
    if (!pathname.startsWith("/.well-known/oauth-authorization-server")) return guarded(request)
    return Response.json({
      issuer: origin,
      authorization_endpoint: `${origin}/authorize`,
      token_endpoint: `${origin}/token`,
      response_types_supported: ["code"],
      code_challenge_methods_supported: ["S256"],
      ...registration
    })
  }

/**
 * Header names ignore case, so "X-Key" is what the guarded door reads as "x-key".
 */
const key = (value: string) => ({ headers: { "X-Key": value } })

it.each([
  ["an open server", undefined, {}, "NO_AUTH"],
  ["one with a key", guarded, {}, "HTTP"],
  ["the right key", guarded, key("pier"), "HTTP"],
  ["the wrong key", guarded, key("quay"), "INVALID_HTTP"],
  ["a sign-in", withSignIn({ registration_endpoint: "http://127.0.0.1/" }), {}, "OAUTH2"],
  ["a sign-in for known clients", withSignIn({}), {}, "OAUTH2_CLIENT_INFO_REQUIRED"],
  ["a known client", withSignIn({}), { auth_data: { client_id: "oska" } }, "OAUTH2"],
  ["a page", () => new Response("<p>Hello"), {}, "INVALID"]
] as const)("%s", async (_, door, credentials, authMethod) => {
  // The server closes at the end of the test, even when the expectation fails.
  await using server = await startServer(door)
  expect(await verifyServer({ server: server.url, ...credentials })).toEqual({ authMethod })
})

/** Before 2025, servers were asked at an address that they told in an answer without an end. */
const oldTransport: Door = ({ method }) =>
  method === "GET"
    ? new Response("event: endpoint\ndata: /messages?session=7\n\n", {
        headers: { "content-type": "text/event-stream" }
      })
    : new Response(null, { status: 405 })

// The 405 to a POST isn't among the busy statuses, so knockAt goes on to a GET and finds the
// endpoint event there.
it.each([
  ["too many questions", () => new Response(null, { status: 429 }), "busy"],
  ["a server that rests", () => new Response(null, { status: 503 }), "busy"],
  ["the transport of before", oldTransport, "old_transport"]
] as const)("%s", async (_, door, trouble) => {
  await using server = await startServer(door)
  expect(await verifyServer({ server: server.url })).toEqual({ authMethod: "INVALID", trouble })
})

it("a server that has gone", async () => {
  const server = await startServer()
  // Closed before the question, so the connection itself fails and no HTTP status comes back. That
  // gives INVALID without a trouble.
  await server[Symbol.asyncDispose]()
  expect(await verifyServer({ server: server.url })).toEqual({ authMethod: "INVALID" })
})
