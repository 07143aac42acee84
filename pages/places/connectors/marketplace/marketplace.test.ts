/*
 * Checks whose connector it is for a user, and how marketplace sections are built and filtered.
 * The classification runs as a table with "nora" as the current user. The sections come from small
 * fixtures and are compared as short texts, so that one line shows a heading and the order of its
 * items.
 */
import { expect, it } from "vitest"
import type { Connector, ConnectorComputedInfo } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import type { ConnectorCategory } from "../../../parts/connectors/index.ts"
import { classifyConnector } from "./classifyConnector.ts"
import {
  buildMarketplaceSections,
  filterMarketplaceSections,
  type MarketplaceSection
} from "./marketplaceSections.ts"

const featured = { isFeaturedConnector: true }

// Each row gives the connector's fields, its computed info and the expected kind. Rows three and
// four differ only in the connection, which turns a featured connector from shared to personal.
it.each<[Parameters<typeof aConnector>[0], Partial<ConnectorComputedInfo>, string | null]>([
  [{ name: "web" }, ready, null],
  [{ quorvel: true }, ready, null],
  [{ quorvel: true }, featured, "shared"],
  [{ quorvel: true }, { ...featured, ...ready }, "personal"],
  [{ visibility: "WORKSPACE", creator_id: "nora" }, {}, "personal"],
  [{ visibility: "WORKSPACE", creator_id: "tom" }, {}, "shared"],
  [{ visibility: "PRIVATE", creator_id: "tom" }, {}, "personal"]
])("%j with %j is %s", (fields, info, kind) => {
  expect(classifyConnector(aConnector(fields, info), "nora")).toBe(kind)
})

const template = (id: string, ...tags: StoreIntegration["tags"]): StoreIntegration => ({
  id,
  name: { en: id },
  description: {},
  tags,
  auth_type: "NO_AUTH",
  parameters: []
})

/**
 * The untagged "notes" comes first on purpose: it falls under "other", which must still stand
 * after "data".
 */
const store = [template("notes"), template("tables", "data", "other"), template("chat", "data")]
const popular = [aConnector({ name: "mail" }), aConnector({ name: "charts" })]
const tagsOf = ({ name }: Connector): readonly ConnectorCategory[] =>
  name === "charts" ? ["data"] : ["communication"]
/**
 * A section becomes its category followed by the ids of its items, such as "data tables chat".
 */
const outline = (sections: readonly MarketplaceSection[]) =>
  sections.map(({ category, items }) => [category, ...items.map(({ id }) => id)].join(" "))

it("groups what can be added, and shows popular connectors under their categories", () => {
  const sections = buildMarketplaceSections(popular, store, true)
  expect(outline(sections)).toEqual(["popular mail charts", "data tables chat", "other notes"])
  expect(buildMarketplaceSections([], store, false)).toEqual([])
  const select = (...selected: ConnectorCategory[]) =>
    outline(filterMarketplaceSections(sections, selected, tagsOf))
  // With nothing selected, everything stays.
  expect(select()).toEqual(outline(sections))
  // "mail" drops out of the popular section because its only tag is "communication".
  expect(select("data")).toEqual(["popular charts", "data tables chat"])
  expect(select("communication")).toEqual(["popular mail"])
  expect(select("popular")).toEqual(["popular mail charts"])
  expect(select("business")).toEqual([])
})
