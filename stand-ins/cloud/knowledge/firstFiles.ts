/*
 * Holds the documents that a knowledge store begins with, and the author under which the assistant
 * writes. `KnowledgeStore` goes through them when it has no index yet: it splits each path at its
 * slashes, turns `daysAgo` into a time and writes the versions in their order. Only a type is
 * imported from there, so at run time this module does not depend on the store that loads it.
 */
import type { KnowledgeAuthor } from "./KnowledgeStore.ts"

/**
 * Differs from `KnowledgeFile` in that the path is one string and no fixed time is given, so the
 * documents are equally old whenever a store is first filled.
 */
interface FirstFile {
  readonly path: string
  readonly title: string
  readonly description: string | null
  readonly managedBy: string | null
  /** The oldest first. */
  readonly versions: readonly {
    /**
     * Has to fall from one version to the next, as in 31, 9, 2: the time of the last one becomes
     * the file's `updatedAt`.
     */
    readonly daysAgo: number
    readonly author: KnowledgeAuthor
    readonly content: string
  }[]
}

/**
 * `learn` writes under this author too, so changes from answers and the first texts carry the same
 * name.
 */
export const assistant: KnowledgeAuthor = { type: "assistant", name: "Oska" }
const nora: KnowledgeAuthor = { type: "user", name: "Nora Lindqvist" }

/**
 * One text with three gaps, so that its versions differ in a few lines only. Between the first two
 * just the sentence about the log changes, which counts as 1 added and 1 removed; the third has 2
 * added and 1 removed. A filled `alarm` needs its own line break at the end, or the blank line
 * after the list would be lost.
 */
const coldRoom = (limit: string, alarm: string, log: string) => `# Cold room

<!-- Written from the log of the cold room. Keep the table in this order. -->

The room is 14 m² and stands on the north side. [Owner](knowledge-metadata:owner=nora)

## Temperatures

Soft cheese stays below ${limit}. The log is read ${log}.

| Shelf | Cheese | Degrees |
| --- | --- | --- |
| Back wall | Low Tide | 4 °C |
| Middle | Bluecap | 6 °C |
| Door | Fjellost | 8 °C |

## When the power fails

1. Keep the door shut. Each opening costs about 25 minutes.
2. Move the soft cheese to the back wall.
3. Call the [electrician][el].
   - In the daytime: the office
   - At night: the pager
${alarm}
Who may throw cheese away is in [Who decides what](knowledge://handbook/decisions.md#throwing-away).

[el]: https://lysverk.example/emergency "Lysverk, day and night"
`

/**
 * Each path may stand here once, since a second entry would pile its versions onto the first. The
 * handbook's files have a `managedBy` and the price table is no Markdown, so `save` and `apply`
 * refuse them.
 */
export const firstFiles: readonly FirstFile[] = [
  {
    path: "dairy/KNOWLEDGE.md",
    title: "Dairy",
    description: "Rooms, machines and the milk that comes in",
    managedBy: null,
    versions: [
      {
        daysAgo: 40,
        author: assistant,
        content: `# Dairy

The dairy makes three cheeses: Fjellost, Bluecap and Low Tide. Milk comes from eleven farms, every second day.

- [Cold room](cold-room.md): temperatures, and what to do when the power fails
- [Washed rind](./recipes/washed-rind.md): how Low Tide gets its colour
`
      }
    ]
  },
  {
    path: "dairy/cold-room.md",
    title: "Cold room",
    description: null,
    managedBy: null,
    versions: [
      { daysAgo: 31, author: assistant, content: coldRoom("8 °C", "", "once a week") },
      { daysAgo: 9, author: nora, content: coldRoom("8 °C", "", "every morning") },
      {
        daysAgo: 2,
        author: assistant,
        content: coldRoom("7 °C", "4. Set the alarm to 6 °C, not 8.\n", "every morning")
      }
    ]
  },
  {
    path: "dairy/recipes/washed-rind.md",
    title: "Washed rind",
    description: null,
    managedBy: null,
    versions: [
      {
        daysAgo: 20,
        author: nora,
        content: `# Washed rind

Low Tide is washed with brine **twice a week** for six weeks.

\`\`\`
1 l water, 8 °C
30 g salt
\`\`\`
`
      }
    ]
  },
  {
    path: "dairy/milk-prices.csv",
    title: "Milk prices",
    description: null,
    managedBy: null,
    versions: [{ daysAgo: 12, author: assistant, content: "Month,Cents\nMarch,47.4\nApril,46.6\n" }]
  },
  {
    path: "handbook/KNOWLEDGE.md",
    title: "Handbook",
    description: "What holds for everybody who works here",
    managedBy: "the dairy’s office",
    versions: [
      {
        daysAgo: 90,
        author: nora,
        content: "# Handbook\n\nWhoever begins here reads [Who decides what](decisions.md) first.\n"
      }
    ]
  },
  {
    path: "handbook/decisions.md",
    title: "Who decides what",
    description: null,
    managedBy: "the dairy’s office",
    versions: [
      {
        daysAgo: 80,
        author: nora,
        content: `# Who decides what

Prices that we pay: Nora and one of the farmers.

## Throwing away

Up to 20 kg: whoever is in the room. More than that: Nora.
`
      }
    ]
  },
  {
    path: "market/KNOWLEDGE.md",
    title: "Harbour market",
    description: "Saturdays from seven to one, stall 14",
    managedBy: null,
    versions: [
      {
        daysAgo: 5,
        author: assistant,
        content: `# Harbour market

- [x] Stall 14 is ours until October
- [ ] Ask for power at the stall

Regulars want small pieces, 150 to 200 g.
`
      }
    ]
  }
]
