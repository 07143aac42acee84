/*
 * Follows plugins and skills from their raw records through normalizing, searching and ordering to
 * their keys, then checks the access of the sources and the cleaning of a form. The first three
 * tests draw on the same plugins and skills, so a change to these records can affect several
 * expectations.
 */
import { expect, it } from "vitest"
import { FORM_DEFAULT_VALUES } from "../input-data/ChatInputRecord.ts"
import { CHAT_INPUT_SETTINGS } from "../settings/ChatInputSettings.ts"
import { getSlashCommandSourceAccess } from "./getSlashCommandSourceAccess.ts"
import { makeOmitDisabledSettings } from "./makeOmitDisabledSettings.ts"
import {
  normalizeHostPluginSearchItems,
  normalizeHostSkillSearchItems,
  normalizePluginSearchItems
} from "./normalizeSearchItems.ts"
import { orderSearchResultsForTrigger, searchSlashCommandItems } from "./searchSlashCommandItems.ts"
import { getItemKey } from "./SlashCommandItem.ts"

const hidden = { access: "hidden" } as const
const shown = { access: "write" } as const

/**
 * The blank display name makes the first plugin appear as "harbour". The one still installing is
 * missing even from the results of an empty query.
 */
const plugins = normalizePluginSearchItems([
  { id: "1", name: "harbour", displayName: "  ", description: "Berths" },
  { id: "2", name: "mail", displayName: "Post office", description: "Letters at berths" },
  { id: "3", name: "later", status: "installing" }
])
/**
 * Normalizing changes the order: "letters" comes out first although it is given second, and the
 * tests below rely on that.
 */
const skills = normalizeHostSkillSearchItems([
  { name: "berth-request", description: "", source: "plugin" },
  { name: "letters", description: "About berths", source: "project" }
])

const search = (query: string) =>
  searchSlashCommandItems([...plugins, ...skills], query).map(({ name }) => name)

it("finds plugins by both names, and last of all by their descriptions", () => {
  expect(search("")).toEqual(["harbour", "Post office", "letters", "berth-request"])
  // "mail" is the plugin's plain name; the result carries its display name.
  expect(search("mail")).toEqual(["Post office"])
  // The skill matches by name and so precedes both plugins, which match by description. "letters"
  // is absent although its description mentions berths.
  expect(search("berth")).toEqual(["berth-request", "harbour", "Post office"])
})

it("lets a mention find plugins before skills, each in the place of another", () => {
  const [letters, berth] = skills
  const [harbour] = plugins
  const results = [letters, berth, harbour].filter((item) => item !== undefined)
  // The plugin moves from last to first, while the two skills keep their order.
  expect(orderSearchResultsForTrigger(results, "mention")).toEqual([harbour, letters, berth])
  // toBe demands the very same array, not an equal copy.
  expect(orderSearchResultsForTrigger(results, "slash")).toBe(results)
})

it("tells skills of the same name apart, and names a plugin of this machine once", () => {
  const host = skills[0]
  // The key holds more than the name, so an equal name alone does not make two items collide.
  expect(host && getItemKey(host)).toBe("item:skill:host:letters")
  const plugin = { name: "mail", displayName: "mail", description: "" }
  // Equal names are not joined into "mail mail".
  expect(normalizeHostPluginSearchItems([plugin])[0]?.searchText).toBe("mail")
})

it("offers no projects that are kept elsewhere, and connectors by their mentions", () => {
  const access = getSlashCommandSourceAccess({
    chatVisibility: "private",
    productType: "work",
    session: { isKnowledgeEnabled: false },
    settings: {
      ...CHAT_INPUT_SETTINGS,
      projects: { ...shown, renderSubMenu: () => null },
      connectors: { ...hidden, mentions: { ...shown, inlineReference: true } }
    }
  })
  // Projects are hidden despite their write access, because they bring a renderSubMenu. Connectors
  // are hidden as a setting, but their mentions grant "write".
  expect(access).toMatchObject({ project: "hidden", connector: "write", knowledge: "hidden" })
})

it("keeps of a form only the settings that its composer shows", () => {
  const omit = makeOmitDisabledSettings({
    ...CHAT_INPUT_SETTINGS,
    mode: { ...CHAT_INPUT_SETTINGS.mode, think: hidden },
    connectors: hidden,
    tools: { ...shown, details: { websearch: "hidden" } }
  })
  const tools = { websearch: true, canvas: false }
  // The hidden mode and the connectors are gone, and websearch is dropped although it was on.
  // canvas has no entry in the details and stays, even with the value false. toEqual ignores keys
  // whose value is undefined.
  expect(omit({ ...FORM_DEFAULT_VALUES, mode: "think", tools })).toEqual({
    agent: null,
    files: [],
    tools: { canvas: false }
  })
})
