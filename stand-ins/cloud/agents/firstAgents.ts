/*
 * Holds what agents start from: empty content to spread other fields over, the agents an
 * organization has at first, and templates with small drawn avatars. `AgentStore` hands the result
 * of `firstAgentsOf` to each of its reads, so the fixed id and date keep that agent the same from
 * one read to the next. The avatars are drawn once, when the module loads.
 */
import type { AgentAvatar, AgentContent, AgentTemplate } from "#shared/service/agent.ts"
import { organizations } from "../people/organizations.ts"
import { firstPeople } from "../people/People.ts"
import type { StoredAgent } from "./AgentStore.ts"

/** What an agent is before anybody has said anything of it. */
export const emptyAgent: AgentContent = {
  name: "",
  description: null,
  richSystemPrompt: [],
  tone: { type: "default" },
  features: ["websearch"],
  integrations: [],
  libraries: []
}

/**
 * Taken by position: whichever organization stands first in its list gets the agent below, and
 * every other one begins with an empty list. If there were none, `tidewater?.id` would be
 * undefined and match no id.
 */
const [tidewater] = organizations
const [nora] = firstPeople

/** What an organization begins with. */
export const firstAgentsOf = (organizationId: string): readonly StoredAgent[] =>
  organizationId === tidewater?.id
    ? [
        {
          ...emptyAgent,
          id: "a6e1c0de-0000-4000-8000-000000000001",
          ownerId: nora.id,
          name: "Cheese letters",
          description: "Answers customers as the dairy does",
          richSystemPrompt: [
            {
              type: "text",
              text: "Answer as the dairy writes to its customers.\nEnd with “Yours, Low Tide”."
            }
          ],
          tone: { type: "preset", preset: "friendly" },
          avatar: { type: "brand_avatar", brand_avatar_id: "cheese" },
          updatedAt: new Date("2026-11-02T08:30:00.000Z"),
          orgSharing: "viewer",
          users: {},
          groups: {}
        }
      ]
    : []

/**
 * Adds the prompt and the tone to what a template otherwise tells.
 */
interface StoredTemplate extends AgentTemplate, Pick<AgentContent, "richSystemPrompt" | "tone"> {}

/** Each letter is a cell of that colour, a dot lets the ground through. */
const draw = (ground: string, rows: readonly string[]): AgentAvatar => ({
  type: "pixel_avatar",
  pixels: rows.map((row) => Array.from(row, (cell) => inks[cell] ?? null)),
  background_color: ground
})

/**
 * Has to stand above `agentTemplates`, whose calls of `draw` read it while the module loads;
 * further down it would not be initialized yet, and loading would throw. A letter that is missing
 * here becomes null just as a dot does, so a slip in a drawing shows as a hole and not as an
 * error. The row ".b.bb..." gives null, dark, null, dark, dark and three more nulls.
 */
const inks: Readonly<Record<string, string>> = { b: "#2e2c28", r: "#a93839", w: "#ffffff" }

/**
 * Each drawing has eight rows of eight cells. `draw` takes rows of any length and checks nothing,
 * so a new drawing has to keep to that by itself. The tests create an agent by the id "planner"
 * and expect its name.
 */
export const agentTemplates: readonly StoredTemplate[] = [
  {
    id: "proofreader",
    name: "Proofreader",
    description: "Finds slips, and keeps your voice",
    avatar: draw("#b9dfba", [
      "........",
      "......b.",
      ".....bb.",
      "....bb..",
      ".b.bb...",
      ".bbb....",
      "..b.....",
      "........"
    ]),
    richSystemPrompt: [
      {
        type: "text",
        text: "Correct spelling, grammar and punctuation.\nKeep the writer’s words wherever they are right.\nList what you changed below the text."
      }
    ],
    tone: { type: "preset", preset: "concise" }
  },
  {
    id: "planner",
    name: "Planner",
    description: "Turns a wish into steps with dates",
    avatar: draw("#ffdc85", [
      "........",
      "..b..b..",
      ".rrrrrr.",
      ".wwwwww.",
      ".wbwbww.",
      ".wwwwww.",
      ".wbwwrw.",
      "........"
    ]),
    richSystemPrompt: [
      {
        type: "text",
        text: "Turn every wish into steps.\nGive each step a date and somebody who does it.\nAsk when a date is missing."
      }
    ],
    tone: { type: "preset", preset: "thorough" }
  },
  {
    id: "interviewer",
    name: "Interviewer",
    description: "Asks one question at a time until a text has all it needs",
    avatar: draw("#b7d5ff", [
      "........",
      "..bbbb..",
      ".bb..bb.",
      "....bb..",
      "...bb...",
      "........",
      "...bb...",
      "........"
    ]),
    richSystemPrompt: [
      {
        type: "text",
        text: "Ask one question at a time.\nWrite nothing before you know for whom the text is, and what it should achieve."
      }
    ],
    tone: { type: "preset", preset: "friendly" }
  }
]
