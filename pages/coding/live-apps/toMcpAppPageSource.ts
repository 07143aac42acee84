import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"

/** Where the page and the tools of an app are. */
export type McpAppPageSource =
  | { readonly type: "local"; readonly provider: AppProvider; readonly server: string }
  | { readonly type: "integration"; readonly provider: AppProvider | undefined }

/** Connectors are the service's. Any other server runs on the machine of its session. */
export const toMcpAppPageSource = (provider: AppProvider | undefined): McpAppPageSource =>
  provider?.server !== undefined && provider.type !== "connector"
    ? { type: "local", provider, server: provider.server }
    : { type: "integration", provider }
