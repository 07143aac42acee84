/*
 * Pins down how typed text is sorted into addresses, searches and refusals, one table for each
 * outcome. The last test guards the running time on very long input.
 */
import { expect, it } from "vitest"
import { resolveBrowserInput } from "./resolveBrowserInput.ts"

// Port 80 vanishes from "[::1]:80/x" because it is the default for http, and parsing leaves it
// out.
it.each([
  ["  localhost:5173/a ", "http://localhost:5173/a"],
  ["192.168.1.1", "http://192.168.1.1/"],
  ["[::1]:80/x", "http://[::1]/x"],
  ["tern.example:8080", "https://tern.example:8080/"],
  ["tern.example/prices?a=1", "https://tern.example/prices?a=1"],
  ["Müller.example", "https://xn--mller-kva.example/"],
  ["8.8.8.8", "https://8.8.8.8/"],
  ["intranet:8080", "https://intranet:8080/"],
  ["http://tern.example", "http://tern.example/"]
])("%s is the address %s", (input, url) => {
  expect(resolveBrowserInput(input)).toEqual({ kind: "navigate", url })
})

// "3.14" has a dot, but its last label has no letters.
it.each([
  "two words",
  "tern",
  "3.14",
  "2026",
  "16:9",
  "site:tern.example",
  "todo: milk",
  "a@b.test"
])("%s is searched for", (query) => {
  expect(resolveBrowserInput(` ${query}`)).toEqual({ kind: "search", query })
})

it.each([
  ["  ", "Enter a URL or search term"],
  ["http://", "Enter a valid URL or search term"],
  ["https://a b", "Enter a valid URL or search term"],
  ["ftp://tern.example", "Only HTTP and HTTPS URLs are supported"],
  ["javascript:alert(1)", "Only HTTP and HTTPS URLs are supported"]
])("“%s” is refused: %s", (input, message) => {
  expect(resolveBrowserInput(input)).toEqual({ kind: "invalid", message })
})

// Both texts nearly match the host patterns, so a pattern that backtracks over every split would
// stall here.
it("reads a long text in no time", () => {
  expect(resolveBrowserInput("a.".repeat(200_000)).kind).toBe("search")
  expect(resolveBrowserInput("a-".repeat(200_000)).kind).toBe("search")
})
