/*
 * Checks the two fallback lists behind an icon, favicon addresses and connector icon sources, each
 * in the order in which they are to be tried.
 */
import { expect, it } from "vitest"
import { connectorIconSources } from "./connectorIconSources.ts"
import { listFaviconUrls } from "./listFaviconUrls.ts"

const service = "https://www.google.com/s2/favicons"

// Size 32 is the last that asks for 64 pixels, 33 already asks for 256. An empty host leaves just
// the site's own address, with its sz rewritten in place.
it.each([
  [
    { hostname: "docs.example.org", size: 32 },
    ["?domain=docs.example.org&sz=64", "?domain=example.org&sz=64"]
  ],
  [{ hostname: "harbour", size: 33 }, ["?domain=harbour&sz=256"]],
  [{ hostname: "", faviconUrl: `${service}?sz=16&domain=a.b`, size: 16 }, ["?sz=64&domain=a.b"]]
])("asks for the icon of %j", (request, queries) => {
  expect(listFaviconUrls(request)).toEqual(queries.map((query) => service + query))
})

const icon = "https://example.org/a.png"

// An address given twice is tried once, and one without https is dropped. The name "constructor"
// and the host notgithub.com must match no provider.
it.each([
  [{ connector: "mail", iconUrl: icon, directoryIconUrl: icon }, [icon, "connector"]],
  [{ connector: "web", directoryIconUrl: icon }, ["web"]],
  [{ connector: "slack", iconUrl: "http://example.org/a.png" }, ["logo", "connector"]],
  [{ connector: null, href: "https://gist.github.com/1" }, ["logo", "connector"]],
  [{ connector: "constructor", href: "https://notgithub.com/" }, ["connector"]]
])("draws %j from %j", (question, sources) => {
  const shown = connectorIconSources(question).map((source) =>
    source.kind === "image" ? source.src : source.kind === "glyph" ? source.glyph : "logo"
  )
  expect(shown).toEqual(sources)
})
