/*
 * Checks how web addresses are named, blocked, opened for the assistant and recognised as local.
 * Each table pairs an input with its expected result, and many rows sit just beside a rule's
 * limit.
 */
import { expect, it } from "vitest"
import { canonicalBrowserDomainOrigin } from "./canonicalBrowserDomainOrigin.ts"
import { isBlockedBrowserNetworkUrl } from "./isBlockedBrowserNetworkUrl.ts"
import { isLocalAddress } from "./isLocalAddress.ts"
import { programmaticBrowserUrl } from "./programmaticBrowserUrl.ts"

it.each([
  { url: "HTTPS://www.Tern.Example./prices", origin: "https://tern.example" },
  { url: "http://tern.example:8080", origin: "http://tern.example:8080" },
  { url: "https://www.example", origin: "https://www.example" },
  { url: "https://www.www.tern.example", origin: "https://www.www.tern.example" },
  { url: "https://www.co.uk", origin: "https://www.co.uk" },
  { url: "https://ann@tern.example", origin: null },
  { url: "https://tern.example:0", origin: null },
  { url: "https://tern.example/\u202Egpj.exe", origin: null },
  { url: "ftp://tern.example", origin: null }
])("knows $url as $origin", ({ url, origin }) => {
  expect(canonicalBrowserDomainOrigin(url)).toBe(origin)
})

it.each([
  { url: "http://[fec0::1]/", isBlocked: false },
  { url: "http://[fe80::1]/", isBlocked: true },
  { url: "http://[febf::1]/", isBlocked: true },
  { url: "http://[::ffff:169.254.169.254]/", isBlocked: true },
  { url: "http://2852039166/", isBlocked: true },
  { url: "http://METADATA.google.internal./", isBlocked: true },
  { url: "no address", isBlocked: true }
])("never goes to $url: $isBlocked", ({ url, isBlocked }) => {
  expect(isBlockedBrowserNetworkUrl(url)).toBe(isBlocked)
})

it.each([
  { url: "https://tern.example/a", opens: true },
  { url: "http://localhost:5173/", opens: true },
  { url: "/a", opens: false },
  { url: "mailto:ann@tern.example", opens: false },
  { url: "https://ann@tern.example/", opens: false },
  { url: "http://169.254.1.1/", opens: false }
])("opens $url for the assistant: $opens", ({ url, opens }) => {
  // Compares with the normalised `href`, so rows that open must be written that way, with the
  // slash after a bare host.
  expect(programmaticBrowserUrl(url)?.href ?? null).toBe(opens ? url : null)
})

it.each([
  ["localhost", true],
  ["app.localhost.", true],
  ["192.168.1.20", true],
  ["[::1]", true],
  ["[2001:db8::1]", false],
  ["8.8.8.8", false],
  ["2026", false]
] as const)("%s is of this machine or its network: %s", (host, isLocal) => {
  expect(isLocalAddress(host)).toBe(isLocal)
})
