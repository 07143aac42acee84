import { Schema } from "effect"
import { modulePanelKind, type OskaPanelDefinition } from "#shared/desktop/modules/index.ts"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import type { OskaModuleHostDefinition } from "../OskaModuleHost.ts"

/** In UTF-16 units. */
const PANEL_INPUT_ERROR_LIMIT = 500

/** A panel that a module brings, found by the kind that its tabs have. */
export interface RegisteredPanel {
  readonly host: OskaModuleHostDefinition
  readonly moduleId: string
  readonly panelId: string
  readonly panel: OskaPanelDefinition
}

/** Those that an agent may ask for. */
export type PanelByKind = ReadonlyMap<string, RegisteredPanel>

export function panelsByKind(hosts: Iterable<OskaModuleHostDefinition>): PanelByKind {
  return new Map(
    [...hosts].flatMap((host) => {
      const { id: moduleId, panels } = host.module
      return Object.entries<OskaPanelDefinition>(panels)
        .filter(([, panel]) => !panel.opensWithFeaturesOnly)
        .map(([panelId, panel]) => [
          modulePanelKind(moduleId, panelId),
          { host, moduleId, panelId, panel }
        ])
    })
  )
}

/** The keys that a panel's input may have, for an agent that has used others. Null when there are none. */
export function describeExpectedPanelInputKeys(
  panelInput: Schema.Codec<unknown, unknown>
): string | null {
  const keys = propertyNames(panelInput)
  return keys.length > 0 ? clampUtf16(keys.join(", "), PANEL_INPUT_ERROR_LIMIT) : null
}

function propertyNames(panelInput: Schema.Codec<unknown, unknown>): readonly string[] {
  try {
    const { properties } = Schema.toJsonSchemaDocument(panelInput).schema
    return typeof properties === "object" && properties !== null ? Object.keys(properties) : []
  } catch {
    // Not every schema can be written as one.
    return []
  }
}
