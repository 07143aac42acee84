import type { KnownPlugin } from "./PluginStore.ts"

/** They come with the service. */
export const builtInPlugins: readonly KnownPlugin[] = [
  {
    id: "b1a6e7d5-0000-4000-8000-000000000001",
    name: "harbour-office",
    displayName: "Harbour office",
    description: "Forms and letters of the harbour",
    icon: { variant: "brand", glyph: "plugin" },
    components: [
      {
        kind: "skill",
        name: "berth-request",
        description: "Asks for a berth",
        markdown: `---
name: Berth request
description: Asks the harbour office for a berth, with all that it wants to know
---

Write to the harbour office as a letter, in at most 150 words.

1. Name the boat, its **length** and its **draught**.
2. Say from when to when the berth is needed.
3. Ask for power or water only when the user has mentioned them.

If the length is missing, ask for it first: nobody gets a berth without it.
`
      },
      {
        kind: "command",
        name: "tide",
        description: "Tells today’s tides",
        markdown: "Tell when the water is high and low today, in the time of the harbour.\n"
      },
      {
        kind: "connector",
        name: "harbour-register",
        description: "Knows who lies where",
        markdown: null
      }
    ],
    workspaceRelation: "viewer",
    shares: [],
    owner: null,
    right: "viewer"
  }
]
