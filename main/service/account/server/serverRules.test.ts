/*
 * Checks the rules on server addresses with tables of examples: how typed text gets its normal
 * form, which domain bounds a sign-in, which settings pass and whom a token is meant for. No case
 * replaces the domain lookup, so results rest on real suffixes such as "co.uk".
 */
import { expect, it } from "vitest"
import { derivePrivateCloudApiAudience } from "./hostedService.ts"
import { parseDnsHostname, parseServerURL } from "./parseServerURL.ts"
import { getSignInScope, validateServerOidc } from "./signInScope.ts"

const server = "https://chat.acme.com/"

it.each([
  { input: " Chat.ACME.com ", url: server },
  { input: "https://chat.acme.com:443/a?b#c", url: server },
  { input: "chat.acme.com:8443/a", url: "https://chat.acme.com:8443/" },
  { input: "chat.bücher.de", url: "https://chat.xn--bcher-kva.de/" },
  { input: "cloud.localhost", url: "https://cloud.localhost/" },
  { input: "", url: null },
  { input: "localhost", url: null },
  { input: "co.uk", url: null },
  { input: "http://chat.acme.com", url: null },
  { input: "chat.acme.com/?next=https://acme.com", url: null },
  { input: "nora@chat.acme.com", url: null },
  { input: "10.0.0.1", url: null },
  { input: "-a.acme.com", url: null },
  { input: `${"a.".repeat(126)}com`, url: null }
])("reads what was typed: $input", ({ input, url }) => {
  expect(parseServerURL(input)).toBe(url)
})

// `parseServerURL` takes the same name, because `URL` has already rewritten it by the time it gets
// here.
it("takes no host name that has to be rewritten", () => {
  expect(parseDnsHostname("chat.bücher.de")).toBeNull()
})

it.each([
  { host: "acme.com", scope: "acme.com" },
  { host: "chat.eu.acme.com", scope: "acme.com" },
  { host: "service.com", scope: "service.com" },
  { host: "one.service.com", scope: "one.service.com" },
  { host: "chat.one.service.com", scope: "one.service.com" },
  { host: "com", scope: null }
])("lets people of $host sign in within $scope", ({ host, scope }) => {
  // The build host makes "service.com" the shared domain. There "chat.one.service.com" gets its
  // parent, while "one.service.com" keeps its own name, as its parent would take in every
  // neighbour.
  expect(getSignInScope(host, "chat.service.com")).toBe(scope)
})

it.each([
  { what: "a sibling in the company's domain", change: {}, isValid: true },
  { what: "another company", change: { issuer: "https://login.other.com" }, isValid: false },
  {
    what: "a name that only ends alike",
    change: { issuer: "https://notacme.com" },
    isValid: false
  },
  { what: "an open connection", change: { issuer: "http://login.acme.com" }, isValid: false },
  { what: "credentials", change: { issuer: "https://a:b@login.acme.com" }, isValid: false },
  { what: "a space", change: { audience: "https://api.acme.com/a b" }, isValid: false },
  { what: "a client id in another script", change: { clientId: "münchen" }, isValid: false }
])("judges sign-in settings with $what", ({ change, isValid }) => {
  const settings = {
    issuer: "https://login.acme.com/realm",
    audience: "https://api.acme.com",
    clientId: "desktop",
    ...change
  }
  // `toBe` wants the same object back, not a copy.
  expect(validateServerOidc(settings, server, "service.com")).toBe(isValid ? settings : null)
})

const home = "https://oska-cloud.localhost/"

it.each([
  {
    resolved: "https://chat.acme.oska-cloud.localhost/",
    audience: "https://api.acme.oska-cloud.localhost"
  },
  { resolved: "https://chat.eu.oska-cloud.localhost/", audience: null },
  { resolved: "https://chat.acme.oska-cloud.localhost:8443/", audience: null },
  { resolved: "https://chat.acme.com/", audience: null },
  { resolved: home, audience: null }
])("derives whom tokens for $resolved are meant for", ({ resolved, audience }) => {
  expect(derivePrivateCloudApiAudience(resolved, home)).toBe(audience)
  // With a home that is not the shared service, even the tenant's address yields no audience.
  expect(derivePrivateCloudApiAudience(resolved, server)).toBeNull()
})
