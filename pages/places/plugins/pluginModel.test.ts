/*
 * Checks how the markdown of a component is read together with the catalogue of its plugin, and
 * how the source of a plugin's sharing is chosen. Both are tables of cases, where `when` completes
 * the name of the test and a case leaves out what the callback has a default for.
 */
import { expect, it } from "vitest"
import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import { readComponentMarkdown } from "./detail/readComponentMarkdown.ts"
import { getPluginSharingSource } from "./sharing/getPluginSharingSource.ts"

const listed = { name: "mooring", description: "From the catalogue" }
/**
 * Lists "mooring" among the skills only, so the case that asks for a command of that name finds no
 * description and expects null.
 */
const catalogue = { skills: [listed], connectors: [], commands: [], agents: [] }

// Front matter wins over the catalogue, but only with usable values: `name: 7` is a number in
// YAML, so the title stays "mooring". The body comes without the front matter and the blank lines
// around it. No markdown at all gives a null body.
it.each<{ when: string; kind?: PluginComponentKind; markdown: string | null; text: object }>([
  {
    when: "it has no text",
    markdown: null,
    text: { title: "mooring", description: listed.description, body: null }
  },
  {
    when: "its front matter names nothing",
    markdown: "---\nversion: 2\nname: 7\n---\n\n# Mooring\n",
    text: { title: "mooring", description: listed.description, body: "# Mooring" }
  },
  {
    when: "its front matter says all",
    markdown: "---\nname: Ask for a mooring\ndescription: Its own\n---\nText",
    text: { title: "Ask for a mooring", description: "Its own", body: "Text" }
  },
  {
    when: "its plugin doesn't list it",
    kind: "command",
    markdown: "Text",
    text: { title: "mooring", description: null, body: "Text" }
  }
])("reads a component when $when", ({ kind = "skill", markdown, text }) => {
  expect(readComponentMarkdown({ kind, name: "mooring", markdown }, catalogue)).toEqual(text)
})

const registry = { pluginId: "b1a6e7d5-0000-4000-8000-000000000001" }
const isPrivate = { sharing: { scope: "private" }, registry } as const
const inWorkspace = { sharing: { scope: "workspace" }, registry } as const

// Sharing that is off outranks the scope: even a plugin of the workspace is then known as private.
// A private plugin with a registry points to its shares by `pluginId`; without one the answer is
// "unknown", not "private".
it.each([
  {
    when: "sharing is off",
    plugin: inWorkspace,
    isSharingEnabled: false,
    source: { type: "known", sharing: { type: "private" } }
  },
  {
    when: "the workspace has it",
    plugin: inWorkspace,
    source: { type: "known", sharing: { type: "workspace" } }
  },
  { when: "people may have it", plugin: isPrivate, source: { type: "shares", ...registry } },
  {
    when: "nobody keeps its shares",
    plugin: { ...isPrivate, registry: null },
    source: { type: "unknown" }
  }
])("knows how a plugin is shared when $when", ({ plugin, isSharingEnabled = true, source }) => {
  expect(getPluginSharingSource(plugin, isSharingEnabled)).toEqual(source)
})
