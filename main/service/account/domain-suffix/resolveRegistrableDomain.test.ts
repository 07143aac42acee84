import { domainToASCII } from "node:url"
import { expect, it } from "vitest"
import { makeSuffixTables } from "./makeSuffixTables.ts"
import { readSuffixRules } from "./readSuffixRules.ts"
import { resolveRegistrableDomain } from "./resolveRegistrableDomain.ts"
import { hashLabel, SuffixTrie } from "./SuffixTrie.ts"

it.each([
  { what: "a public suffix", host: "co.uk", domain: null },
  { what: "one label more", host: "example.co.uk", domain: "example.co.uk" },
  { what: "a longer name", host: "chat.eu.example.co.uk", domain: "example.co.uk" },
  { what: "any label under a wildcard", host: "shop.ck", domain: null },
  { what: "a name under a wildcard", host: "a.b.shop.ck", domain: "b.shop.ck" },
  { what: "an exception", host: "www.ck", domain: "www.ck" },
  { what: "a name under an exception", host: "a.b.city.kobe.jp", domain: "city.kobe.jp" },
  { what: "a suffix in another script", host: "a.shop.xn--p1ai", domain: "shop.xn--p1ai" },
  { what: "an unlisted top-level domain", host: "a.cloud.localhost", domain: "cloud.localhost" },
  { what: "a single label", host: "localhost", domain: null }
])("finds the registrable domain of $what", ({ host, domain }) => {
  expect(resolveRegistrableDomain(host)).toBe(domain)
})

it("knows every rule of the list", async () => {
  const rules = (await readSuffixRules()).filter((rule) => !rule.startsWith("!"))
  const suffixes = rules.map((rule) => domainToASCII(rule.replace("*", "any")))
  const wrong = suffixes.filter(
    (suffix) =>
      resolveRegistrableDomain(suffix) !== null ||
      resolveRegistrableDomain(`a.company.${suffix}`) !== `company.${suffix}`
  )
  expect(wrong).toEqual([])
})

it("tells labels with the same hash apart", () => {
  expect(hashLabel("avg")).toBe(hashLabel("a0a"))
  const tables = makeSuffixTables(["avg", "a0a"])
  const trie = new SuffixTrie(tables)
  const find = (host: string) => trie.findSuffix(tables.rulesRoot, host)
  expect(["b.avg", "b.a0a", "b.av"].map(find)).toEqual([2, 2, -1])
})
