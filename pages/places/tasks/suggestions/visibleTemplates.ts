/*
 * Chooses which suggested tasks a person sees, and gives each its resolved schedule. Connector
 * templates are kept if a ready connector fits and carry those connectors along; the general ones
 * follow, and the joined list is cut to a fixed length.
 */
import type { FormSchedule } from "../schedule/FormSchedule.ts"
import type { TaskConnector } from "../TaskConnector.ts"
import { resolveSuggestedTaskSchedule } from "./resolveSuggestedTaskSchedule.ts"
import {
  CONNECTOR_SUGGESTED_TASK_TEMPLATE_DEFINITIONS,
  NO_CONNECTOR_SUGGESTED_TASK_TEMPLATES,
  type TemplateId,
  type TemplateSchedule
} from "./templateDefinitions.ts"

export type VisibleTemplate = { readonly id: TemplateId; readonly schedule: FormSchedule } & (
  | { readonly kind: "connector-specific"; readonly connectors: readonly TaskConnector[] }
  | { readonly kind: "no-connector" }
)

const shownCount = 4

/** Those for the user's connectors first. */
export function getVisibleSuggestedTaskTemplates({
  connectors = [],
  seedKey
}: {
  readonly connectors?: readonly TaskConnector[]
  readonly seedKey: string
}): VisibleTemplate[] {
  // The template's id goes into the seed, so one person's suggestions don't all share the same
  // slot number by design.
  const buildTemplate = ({ id, schedule }: TemplateDefinition) => ({
    id,
    schedule: resolveSuggestedTaskSchedule(schedule, { templateId: id, seedKey })
  })
  const specific = CONNECTOR_SUGGESTED_TASK_TEMPLATE_DEFINITIONS.flatMap(
    (definition): VisibleTemplate[] => {
      // Keeps the user's own order of connectors, which is also the order of the chips in the
      // prompt.
      const matching = getMatchingReadyConnectors(connectors, definition.connectorDbNames)
      if (matching.length === 0) return []
      return [
        Object.assign(buildTemplate(definition), {
          kind: "connector-specific" as const,
          connectors: matching
        })
      ]
    }
  )
  const others = NO_CONNECTOR_SUGGESTED_TASK_TEMPLATES.map((definition) =>
    Object.assign(buildTemplate(definition), { kind: "no-connector" as const })
  )
  // Cut only after joining: one fitting template leaves room for three general ones, four or more
  // leave none.
  return [...specific, ...others].slice(0, shownCount)
}

interface TemplateDefinition {
  readonly id: TemplateId
  readonly schedule: TemplateSchedule
}

/**
 * Looking at templateRef as well lets a connector with a dbName of its own count as the kind it
 * was made from. One that isn't ready never counts.
 */
const getMatchingReadyConnectors = (
  connectors: readonly TaskConnector[],
  dbNames: readonly string[]
): TaskConnector[] =>
  connectors.filter(
    ({ setupStatus, dbName, templateRef }) =>
      setupStatus === "ready" &&
      (dbNames.includes(dbName) || (templateRef !== null && dbNames.includes(templateRef)))
  )
