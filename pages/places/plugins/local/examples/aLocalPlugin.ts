import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"

/** One of the whole machine that is on, unless the fields say otherwise. */
export const aLocalPlugin = (fields: Partial<LocalPlugin> = {}): LocalPlugin => ({
  name: "harbour",
  displayName: "Harbour",
  description: "Knows the berths, and who lies where",
  projectId: null,
  directoryPath: null,
  enabled: true,
  locked: false,
  package: { status: "ready", progress: null },
  collidesWith: [],
  exceptions: [],
  connectors: [],
  unsupportedParts: [],
  starterPrompt: null,
  ...fields
})

/** An outside service that the account's catalogue has, and nobody has connected. */
export const aPluginConnector = (
  fields: Partial<LocalPlugin["connectors"][number]> = {}
): LocalPlugin["connectors"][number] => ({
  id: "mail",
  displayName: "Harbour mail",
  connectorId: "harbour_mail",
  status: "needs_connection",
  ...fields
})
