/*
 * Checks which source wins when a connector is named or described: its creator's title, the
 * server's card, the record's own texts or the plain fields. It also covers the titles shown in a
 * step and those made from a server's address.
 */
import { expect, it } from "vitest"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { aConnector } from "../examples/aConnector.ts"
import {
  getConnectorLocaleMap,
  getLocalizedConnectorDescription,
  getLocalizedConnectorName
} from "./connectorTexts.ts"
import { connectorTitle, tryToExtractConnectorTitleFromUrl } from "./connectorTitle.ts"

/**
 * Nests the texts as deep as a server's card holds them; without descriptions that map is empty.
 */
const card = (name: Record<string, string>, description: Record<string, string> = {}) => ({
  server_card: { meta: { aiQuorvelMevrin: { locale: { name, description } } } }
})

// A title replaces the whole map, so the card's German name is gone too. An empty name in the card
// counts as missing: English falls back on the default name while German stays.
it.each<[string, Partial<Connector>, Record<string, string>]>([
  ["its creator's title alone", { title: "Post", ...card({ de: "Hafenpost" }) }, { en: "Post" }],
  [
    "the server's card",
    { ...card({ en: "Mail", de: "Hafenpost" }), locale: { name: { en: "Old" } } },
    { en: "Mail", de: "Hafenpost" }
  ],
  ["an empty name", card({ en: "", de: "Hafenpost" }), { en: "Harbour Mail", de: "Hafenpost" }],
  ["the record", { locale: { name: { en: "Mail" } } }, { en: "Mail" }],
  ["nothing", {}, { en: "Harbour Mail" }]
])("is named by %s", (_, fields, names) => {
  expect(getConnectorLocaleMap(aConnector(fields), "name")).toEqual(names)
})

it("speaks the user's language, or else English", () => {
  // The two sources complete each other: German comes from the card, French from the record, and
  // Italian, which neither has, gets the plain description.
  const fields = { description: "Plain", locale: { description: { fr: "Courrier" } } }
  const connector = aConnector({ ...fields, ...card({ de: "Hafenpost" }, { de: "Briefe" }) })
  const describe = (locale: string) => [
    getLocalizedConnectorName(connector, locale),
    getLocalizedConnectorDescription(connector, locale)
  ]
  expect(["de", "fr", "it"].map(describe)).toEqual([
    ["Hafenpost", "Briefe"],
    ["Harbour Mail", "Courrier"],
    ["Harbour Mail", "Plain"]
  ])
})

// The directory's name goes first, then the connector's own. A name that is just the identifier is
// made readable: "my--app" becomes "My App", with one space for both hyphens.
it.each([
  { connector: "google_drive", directoryName: "Drive", connectorName: "Other", title: "Drive" },
  { connector: "google_drive", directoryName: null, connectorName: "Other", title: "Other" },
  { connector: "my--app", directoryName: null, connectorName: "my--app", title: "My App" },
  { connector: null, directoryName: null, connectorName: null, title: null }
])("is $title in a step", ({ title, ...sources }) => {
  expect(connectorTitle(sources)).toBe(title)
})

// Subdomain, path and a closing dot leave no trace in the title. A host of one label, or text that
// is no address, gives null.
it.each([
  ["https://mcp.example.com/sse", "Example"],
  ["https://example.com.", "Example"],
  ["http://localhost:3000", null],
  ["example", null]
])("a server at %s is called %s", (url, title) => {
  expect(tryToExtractConnectorTitleFromUrl(url)).toBe(title)
})
