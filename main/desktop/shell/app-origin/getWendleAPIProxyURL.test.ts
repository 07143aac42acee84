/*
 * Checks which calls to the app origin go on to the service, and to what address.
 */
import { expect, it } from "vitest"
import { DESKTOP_APP_ORIGIN } from "../../../base/app/index.ts"
import { getWendleAPIProxyURL } from "./getWendleAPIProxyURL.ts"

// A full address within the path must stay a path on the service's host. "/apiary" isn't forwarded
// because the prefix ends with a slash, and "/api/code-" calls are answered in the main process.
it.each([
  { from: "/api/x?y=1", service: "https://s.example/base", to: "https://s.example/base/api/x?y=1" },
  {
    from: "/api/x?y=1",
    service: "https://s.example/base/",
    to: "https://s.example/base/api/x?y=1"
  },
  {
    from: "/api/https://evil.example",
    service: "https://s.example",
    to: "https://s.example/api/https://evil.example"
  },
  { from: "/api/code-sessions", service: "https://s.example", to: null },
  { from: "/apiary", service: "https://s.example", to: null }
])("$from at $service", ({ from, service, to }) => {
  expect(getWendleAPIProxyURL(`${DESKTOP_APP_ORIGIN}${from}`, service)).toBe(to)
})

it("forwards nothing of another host", () => {
  expect(getWendleAPIProxyURL("https://other.example/api/x", "https://s.example")).toBe(null)
})
