/*
 * Checks the mapping between scheme addresses and https hosts in both directions, which origins
 * count as own, and how a policy is rewritten. All cases share one instance, since a guest's host
 * name is random for each.
 */
import { expect, it } from "vitest"
import { Addresses } from "./Addresses.ts"

const addresses = new Addresses("app.localhost")
addresses.addScheme("note", ["files"])
/** The secret part of the guests' names. */
const [, secret = ""] = /-note-(\w+)-/.exec(addresses.toPage("note://files")) ?? []

// Only "note" is registered, so addresses that fit none of its hosts pass through unchanged both
// ways.
it.each([
  { url: "note://alert/a?b#c", page: "https://alert.note.app.localhost/a?b#c" },
  { url: "note://./index.html", page: "https://pages.note.app.localhost/index.html" },
  { url: "note://files/a/b.png", page: `https://files-note-${secret}-app.localhost/a/b.png` },
  { url: "note://alert", page: "https://alert.note.app.localhost" },
  { url: "https://main.app.localhost/x", page: "https://main.app.localhost/x" },
  { url: "https://alert.note.elsewhere.test/", page: "https://alert.note.elsewhere.test/" },
  { url: "mailto:note@app.localhost", page: "mailto:note@app.localhost" },
  { url: "null", page: "null" }
])("maps $url to $page and back", ({ url, page }) => {
  expect(addresses.toPage(url)).toBe(page)
  expect(addresses.fromPage(page)).toBe(url)
})

// Own hosts end in ".app.localhost". The guest's name has a hyphen before the domain, so it fails,
// and "null" does not parse as an address.
it.each([
  { url: "note://alert/", isOwn: true },
  { url: "https://main.app.localhost", isOwn: true },
  { url: "note://files/", isOwn: false },
  { url: "https://app.localhost.elsewhere.test", isOwn: false },
  { url: "null", isOwn: false }
])("$url is one of the app's own pages: $isOwn", ({ url, isOwn }) => {
  expect(addresses.isOwnOrigin(url)).toBe(isOwn)
})

it("opens a policy to its scheme's hosts and to the bridge's socket", () => {
  const policy = "default-src 'self' note:; img-src note: data:; connect-src 'none'"
  const hosts = `https://*.note.app.localhost https://files-note-${secret}-app.localhost`
  expect(addresses.policyToPage(policy, "alert.note.app.localhost")).toBe(
    `default-src 'self' ${hosts}; img-src ${hosts} data:; connect-src wss://alert.note.app.localhost`
  )
  // With neither connect-src nor default-src nothing restricts connections, so no directive is
  // added.
  expect(addresses.policyToPage("script-src 'self'", "x")).toBe("script-src 'self'")
  const guest = `files-note-${secret}-app.localhost`
  // A guest gets no socket, so its 'none' stays, while above it gave way to the wss address.
  expect(addresses.policyToPage("connect-src 'none'", guest)).toBe("connect-src 'none'")
})
