import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { AgentContent } from "#shared/service/agent.ts"

export type AgentField = keyof AgentContent

export interface UnsavedAgent {
  /** As it stands in the form. */
  readonly values: AgentContent
  /** As the last save that succeeded has left it, or a newer answer of the service. */
  readonly saved: AgentContent
  /** Fields of saves that failed: nobody knows what the service has made of them. */
  readonly unsure: ReadonlySet<AgentField>
  readonly isDocumentLibraryEnabled: boolean
}

/** The fields that the service has to hear of. */
export function chooseAgentChanges({
  values,
  saved,
  unsure,
  isDocumentLibraryEnabled
}: UnsavedAgent): Partial<AgentContent> {
  const fields = Object.keys(values) as AgentField[]
  const changed = fields.filter(
    (field) => unsure.has(field) || !isEqual(values[field], saved[field])
  )
  const changes = Object.fromEntries(changed.map((field) => [field, values[field]]))
  return isDocumentLibraryEnabled ? changes : withoutLibrariesWhenDisabled(changes)
}

function withoutLibrariesWhenDisabled(changes: Partial<AgentContent>): Partial<AgentContent> {
  const { libraries: _, ...others } = changes
  return others
}
