/*
 * Gathers the agents' screens as gallery examples that run on made-up data. The helper below wraps
 * a screen in the example surroundings, sets what the service answers and gives the frame its
 * height. Examples that name no service share the agents and templates defined here, which include
 * the awkward cases.
 */
import { useState, type ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { aSession } from "../../service/account/examples/aSession.ts"
import { generateAgentPixelAvatar } from "./avatar/generateAgentPixelAvatar.ts"
import { AgentTile } from "./builder/AgentTile.tsx"
import { AgentsCatalog } from "./catalog/AgentsCatalog.tsx"
import { anAgent } from "./examples/anAgent.ts"
import { answerAgents } from "./examples/answerAgents.ts"
import { ExampleAgents } from "./examples/ExampleAgents.tsx"
import { AgentsLoading } from "./overview/AgentsLoading.tsx"
import { AgentsPage } from "./overview/AgentsPage.tsx"
import { AgentSharingCard } from "./sharing/AgentSharingCard.tsx"

/**
 * 21 letters eight times make 168 characters without a space, which shows whether a layout breaks
 * or cuts long words.
 */
const longWord = "Donaudampfschifffahrt".repeat(8)

/**
 * A brand picture, an agent without name and description, and one with overlong texts that the
 * user may only view.
 */
const agents = [
  anAgent({ avatar: { type: "brand_avatar", brand_avatar_id: "cheese" } }),
  anAgent({ id: "new", name: "", description: null }),
  anAgent({ id: "long", name: longWord, description: longWord, role: "viewer" })
]
const templates = [
  { id: "planner", name: "Planner", description: "Turns a wish into steps with dates" },
  { id: "long", name: longWord, description: longWord }
]

const example = (
  children: ReactNode,
  frameHeight: number,
  service: Parameters<typeof answerAgents>[0] = { agents, templates }
) => ({
  Example: function Example() {
    // The initializer runs in the first render, before the children render, so the answers are in
    // place when they ask. An effect would come after that, and a bare call would run again on
    // each render.
    useState(() => answerAgents(service))
    return (
      <ExampleAgents>
        <div className="h-dvh">{children}</div>
      </ExampleAgents>
    )
  },
  frameHeight
})

/**
 * The owner has the id of the example session's user; the others are one person and one group with
 * lesser roles.
 */
const members = {
  collaborators: { owner: [{ id: aSession().user.id }], editor: [{ id: "ada" }], viewer: [] },
  groupCollaborators: { owner: [], editor: [], viewer: [{ id: "crew" }] }
}

const Avatars = () => (
  <div className="flex flex-wrap gap-3">
    {Array.from({ length: 24 }, (_, index) => {
      // Drawn while rendering, so each new render shows 24 other pictures.
      const { pixels, backgroundColor } = generateAgentPixelAvatar()
      const avatar = { type: "pixel_avatar", pixels, background_color: backgroundColor } as const
      return <AgentTile key={index} avatar={avatar} size={48} />
    })}
  </div>
)

export default {
  title: "Agents",
  examples: {
    "All agents": example(<AgentsPage />, 640),
    "None yet": example(<AgentsPage />, 420, { agents: [] }),
    "On their way": example(<AgentsLoading />, 360),
    Avatars,
    Sharing: example(
      <div className="max-w-125 p-6">
        <AgentSharingCard agent={anAgent({ memberAccess: members })} />
      </div>,
      240
    ),
    "For code sessions": example(
      <AgentsCatalog
        agents={[
          { agent_name: "code", is_active: true, description: "Writes programs" },
          { agent_name: "translator", is_active: true, requires_input: true },
          { agent_name: longWord, is_active: false, description: longWord }
        ]}
        onSelect={() => {}}
      />,
      420
    )
  }
} satisfies GallerySection
