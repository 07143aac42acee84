/*
 * Shows the whole builder page in the gallery for an agent with full rights, one that may only be
 * read, and one with very long texts. Each example sets up its own service answers and then
 * renders the page with the agent it was given.
 */
import { useState } from "react"
import type { AgentWithMembers } from "#shared/service/agent.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { anAgent } from "../examples/anAgent.ts"
import { ExampleAgents } from "../examples/ExampleAgents.tsx"
import { AgentBuilderPage } from "./AgentBuilderRoute.tsx"

/**
 * 21 letters five times make 105 without a space, so the layout has to break or cut the word.
 */
const longWord = "Donaudampfschifffahrt".repeat(5)

const builder = (agent: AgentWithMembers) => ({
  Example: function Example() {
    // A state initialiser runs during the first render, before the page below renders, so the
    // answers are in place when its queries start.
    useState(() =>
      answerService({
        "user.session": () => aSession(),
        "settings.get": () => ({ documentLibraryEnabled: { value: true } }),
        "chat.enabledFeatures": () => ["websearch", "imagegen", "canvas"],
        "integrations.connectorIntegrations": () => [],
        "library.all": () => ({ data: [{ id: "tides", name: longWord }] }),
        "agent.get": () => agent,
        "agent.update": () => {
          // No edit is ever stored here, so typing in an example brings up the failed state of
          // saving.
          throw new Error("There is no connection")
        }
      })
    )
    return (
      <ExampleAgents>
        <div className="flex h-dvh">
          <AgentBuilderPage agent={agent} />
        </div>
      </ExampleAgents>
    )
  },
  frameHeight: 760
})

export default {
  title: "Building an agent",
  examples: {
    "For its makers": builder(
      anAgent({ id: "own", features: ["websearch", "canvas"], tone: { type: "preset" } })
    ),
    "For those who may talk to it": builder(
      anAgent({ id: "others", role: "viewer", tone: { type: "custom", custom: "Dry humour" } })
    ),
    "With long words": builder(
      anAgent({
        id: "long",
        name: longWord,
        description: longWord,
        libraries: ["tides", "unknown"],
        richSystemPrompt: [{ type: "text", text: longWord }]
      })
    )
  }
} satisfies GallerySection
