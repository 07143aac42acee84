/*
 * Checks which categories a connector falls under, which connectors a view shows, and how the
 * category filter is built from the two. The tests share two templates, one with tags and one that
 * is popular without any, and give each connector only the fields that matter to its case.
 */
import { expect, it } from "vitest"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { aConnector, ready } from "../../../parts/connectors/examples/aConnector.ts"
import { aTemplate } from "../../../parts/connectors/examples/aTemplate.ts"
import { getConnectorCategories } from "../../../parts/connectors/index.ts"
import { buildOverviewCategoryFilter } from "./buildOverviewCategoryFilter.ts"
import { selectTabConnectors } from "./selectTabConnectors.ts"

const templates: readonly StoreIntegration[] = [
  aTemplate({ id: "ferry", tags: ["business", "data"] }),
  aTemplate({ id: "tide", tags: [], is_popular: true })
]
const templatesById = new Map(templates.map((template) => [template.id, template]))
const featured = { isFeaturedConnector: true }

// Each row is a title, a connector and its categories in the expected order. Being featured
// replaces custom by popular, while a popular template without tags gives popular and other
// together.
it.each<[string, Connector, readonly string[]]>([
  ["a custom one", aConnector(), ["custom"]],
  ["a featured custom one", aConnector({}, featured), ["popular"]],
  ["one with tags", aConnector({ template_ref: "ferry" }), ["business", "data"]],
  ["a popular one without tags", aConnector({ template_ref: "tide" }), ["popular", "other"]],
  ["one whose template is gone", aConnector({ template_ref: "gone" }), ["other"]]
])("lists %s under its categories", (_, connector, categories) => {
  expect(getConnectorCategories(connector, templatesById)).toEqual(categories)
})

it("shows each view its connectors, with those that are switched off or without them", () => {
  const connectors = [
    aConnector({ name: "own", visibility: "PRIVATE" }),
    aConnector({ name: "offered" }),
    aConnector({ name: "off" }, { ...ready, blockedBy: "user" }),
    aConnector({ name: "web" }, ready)
  ]
  // The type drops the first parameter of selectTabConnectors, so this helper follows the real
  // signature while the list stays fixed.
  const names = (
    ...rest: Parameters<typeof selectTabConnectors> extends [unknown, ...infer Rest] ? Rest : never
  ) => selectTabConnectors(connectors, ...rest).map(({ name }) => name)
  // The connector named web gets no tab and is therefore missing even from the view of all. The
  // one that is switched off belongs to the personal tab, and leaves it once such connectors are
  // hidden.
  expect(names("all", "nora", "listed")).toEqual(["own", "offered", "off"])
  expect(names("personal", "nora", "listed")).toEqual(["own", "off"])
  expect(names("personal", "nora", "hidden")).toEqual(["own"])
  expect(names("shared", "nora", "hidden")).toEqual(["offered"])
})

it("offers the categories that there are, once all is known, and forgets the others", () => {
  const input = {
    list: { status: "ready", connectors: [aConnector({ template_ref: "ferry" }), aConnector()] },
    templates,
    selected: ["custom", "popular", "business"],
    currentUserId: "nora",
    userBlockedConnectors: "listed"
  } as const
  // Neither connector is popular, so that choice is dropped. The chosen ones keep the order in
  // which they were chosen, not that of the available ones.
  expect(buildOverviewCategoryFilter(input)).toMatchObject({
    availableCategories: ["data", "business", "custom"],
    categoryFilter: { selected: ["custom", "business"] }
  })
  expect(buildOverviewCategoryFilter({ ...input, templates: undefined })).toBeNull()
  expect(buildOverviewCategoryFilter({ ...input, list: { status: "pending" } })).toBeNull()
})
