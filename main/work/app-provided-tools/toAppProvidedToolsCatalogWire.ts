import {
  APP_PROVIDED_TOOL_TRANSPORTS,
  type AppProvidedToolsCatalog
} from "#shared/records/app-provided-tools/index.ts"

const { localBridge } = APP_PROVIDED_TOOL_TRANSPORTS

/** The catalogue as a page gets it, without anything else that its groups and tools carry. */
export function toAppProvidedToolsCatalogWire({
  groups
}: AppProvidedToolsCatalog): AppProvidedToolsCatalog {
  return {
    groups: groups.map(({ name, description, transport, tools }) => ({
      name,
      description,
      ...(transport === localBridge && { transport }),
      tools: tools.map((tool) => ({
        name: tool.name,
        description: tool.description,
        inputSchema: tool.inputSchema,
        outputSchema: tool.outputSchema,
        requiresConfirmation: tool.requiresConfirmation
      }))
    }))
  }
}
