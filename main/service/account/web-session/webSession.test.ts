/*
 * Checks the pure helpers for policies, cookies and destinations with tables of inputs, without a
 * session or a network. The rows are mostly edge cases: odd spelling, missing parts, and URLs or
 * paths that only look like the right ones.
 */
import { expect, it } from "vitest"
import { addCspSources } from "./addCspSources.ts"
import { classifyAuthDestinationByOrigins, isWendleSessionPath } from "./authDestinations.ts"
import { withOidcAllowedCookies } from "./oidcCookies.ts"

// Directive names match in any case, and empty directives are dropped. A missing `img-src` starts
// from the sources of `default-src`, since it would otherwise replace them for images. With
// neither of the two, images are unrestricted, and adding a directive would narrow the policy.
it.each([
  {
    when: "it has the directive",
    policy: " img-src 'self';; Default-Src 'none' ",
    result: "img-src 'self' https://a.test; Default-Src 'none'"
  },
  {
    when: "its default allows more than its own pages",
    policy: "default-src 'self' https://b.test",
    result: "default-src 'self' https://b.test; img-src 'self' https://b.test https://a.test"
  },
  { when: "it allows nothing", policy: "img-src 'none'", result: "img-src https://a.test" },
  {
    when: "it allows all of it",
    policy: "img-src https://a.test",
    result: "img-src https://a.test"
  },
  { when: "everything is allowed", policy: "script-src 'self'", result: "script-src 'self'" }
])("widens a policy when $when", ({ policy, result }) => {
  expect(addCspSources(policy, { "img-src": ["https://a.test"] })).toBe(result)
})

// The name ends at the first `=`, so `csrftoken=a=b` is kept with the value `a=b`. An entry
// without `=` is dropped, and when nothing is left the header goes too.
it.each([
  { cookie: "session=1; csrftoken=a=b;desktop:is=true", kept: "csrftoken=a=b; desktop:is=true" },
  { cookie: "session=1; csrftoken", kept: null }
])("sends an issuer no more than $kept of $cookie", ({ cookie, kept }) => {
  const headers = withOidcAllowedCookies(new Headers({ cookie, accept: "*/*" }))
  expect(Object.fromEntries(headers)).toEqual({ accept: "*/*", ...(kept && { cookie: kept }) })
})

// Paths that climb out of `/api`, plainly or percent-encoded, do not count, nor do doubled
// slashes. `/apis` shows that a shared prefix is not enough.
it.each([
  { path: "/api/trpc/user.session", isSession: true },
  { path: "/api", isSession: true },
  { path: "/apis/trpc", isSession: false },
  { path: "/login", isSession: false },
  { path: "/api/../login", isSession: false },
  { path: "/api/%2E%2e/login", isSession: false },
  { path: "/api/..%2flogin", isSession: false },
  { path: "/api//login", isSession: false }
])("knows whether $path belongs to the session", ({ path, isSession }) => {
  expect(isWendleSessionPath(path)).toBe(isSession)
})

// Whole origins are compared, so another port or scheme gives null. Text that is no URL gives null
// as well, instead of throwing.
it.each([
  { url: "wss://speech.test/live", destination: "session-authority" },
  { url: "https://agents.test/run", destination: "trusted-service" },
  { url: "https://files.test:8443/a", destination: null },
  { url: "https://speech.test/live", destination: null },
  { url: "somewhere", destination: null }
])("trusts $url as $destination", ({ url, destination }) => {
  const origins = {
    rttWsUrl: "wss://speech.test/",
    agentsApiUrl: "https://agents.test/v1",
    zidovaUrl: "https://files.test/"
  }
  expect(classifyAuthDestinationByOrigins(url, origins)).toBe(destination)
  // An unencrypted socket gets no token, even when the configuration names exactly that origin.
  const isOpen = { ...origins, rttWsUrl: "ws://speech.test/" }
  expect(classifyAuthDestinationByOrigins("ws://speech.test/live", isOpen)).toBeNull()
})
