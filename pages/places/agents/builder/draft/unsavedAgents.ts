import { z } from "zod"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { agentContentSchema, type AgentContent } from "#shared/records/agents/AgentContent.ts"
import { kept, type Entries } from "../../../../service/kept/index.ts"

const changesSchema = z.object({
  /** What the service had when it was last heard of. */
  from: agentContentSchema.partial(),
  to: agentContentSchema.partial()
})

/** Fields that the service may not have taken. */
export type UnsavedChanges = z.infer<typeof changesSchema>

/** By the agent's id. */
export const unsavedAgents = kept("agents", changesSchema, { limit: null, of: "organization" })

export type UnsavedAgents = Entries<UnsavedChanges>

/**
 * What of it is still to be saved. A field that has changed in the service since is not: the last save
 * has arrived after all, or somebody has gone on from there.
 */
export function chooseChangesToRestore(
  saved: AgentContent,
  { from, to }: UnsavedChanges
): Partial<AgentContent> {
  const fields = Object.entries(to) as [keyof AgentContent, unknown][]
  return Object.fromEntries(
    fields.filter(
      ([field, value]) => isEqual(saved[field], from[field]) && !isEqual(saved[field], value)
    )
  )
}
