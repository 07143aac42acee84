/*
 * Lists the connectors that a new session begins with: the selected ones first, then those
 * mentioned in the message if the caller asks for them. Ids and names are trimmed before they are
 * compared, and blank ones give no toolset.
 */
import type { NewSession } from "#shared/service/code/sessions.ts"
import { CHIP_KINDS, type EditorContent } from "../../../talk/composer/index.ts"

export type Toolset = NonNullable<NewSession["toolsets"]>[number]

export interface SelectedConnector {
  readonly id: string
  /** Under which the service keeps it. */
  readonly dbName?: string | undefined
}

/** Empty for no connector. */
export const normalizeConnectorValue = (value: string | undefined): string => value?.trim() ?? ""

function connectorToToolset({ id, dbName }: SelectedConnector): Toolset | null {
  const [ownId, name] = [normalizeConnectorValue(id), normalizeConnectorValue(dbName)]
  // The id wins, and dbName is used only when the id is blank.
  if (ownId !== "") return { type: "connector", id: ownId }
  return name === "" ? null : { type: "connector", name }
}

/** The sources of tools that a new session begins with, each once. */
export function getToolsets(
  {
    connectors,
    message
  }: { readonly connectors: readonly SelectedConnector[]; readonly message: EditorContent },
  { includeConnectorMentions }: { readonly includeConnectorMentions: boolean }
): Toolset[] {
  // Holds both names of each connector, so a mention by either is known. A missing dbName adds "",
  // which matches nothing, as blank mentions are dropped before the lookup.
  const selected = new Set(
    connectors.flatMap(({ id, dbName }) => [id, dbName].map(normalizeConnectorValue))
  )
  const mentioned = includeConnectorMentions
    ? message.flatMap((run): Toolset[] => {
        if (run.type !== "slash" || run.content.subType !== CHIP_KINDS.connection) return []
        const id = normalizeConnectorValue(run.content.selectedValue)
        return id === "" || selected.has(id) ? [] : [{ type: "connector", id }]
      })
    : []
  const toolsets = [...connectors.flatMap((one) => connectorToToolset(one) ?? []), ...mentioned]
  // Two selected connectors with the same id share a key such as "t1 undefined" and leave one
  // entry.
  return [
    ...new Map(toolsets.map((toolset) => [`${toolset.id} ${toolset.name}`, toolset])).values()
  ]
}
