import { TRPCError } from "@trpc/server"
import { createHash } from "node:crypto"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import type { ConnectorsHandlers } from "#shared/service/connectors.ts"
import type { IntegrationsHandlers, UiResource } from "#shared/service/integrations.ts"
import { declarePolicy } from "../app-sandbox/declaredPolicies.ts"
import { toAppPageUrl } from "../app-servers/answerAppPage.ts"
import { appServers } from "../app-servers/AppServers.ts"

export const integrations = (
  personId: string,
  connectors: ConnectorsHandlers
): IntegrationsHandlers => ({
  ...connectors,
  async readUiResource({ provider, uri }) {
    const server = await appServers.of(provider)
    const [page] = (await server.readResource({ uri })).contents
    if (!page) throw new TRPCError({ code: "NOT_FOUND", message: "The app has no such page" })
    const { _meta: meta } = page
    const { csp, permissions } = (meta?.["ui"] ?? {}) as Partial<UiResource>
    const { integrationId = "" } = provider
    // What an app stores in the browser is neither for another app nor for the next person.
    const domain = createHash("sha256")
      .update(`${personId} ${integrationId}`)
      .digest("hex")
      .slice(0, 32)
    declarePolicy(domain, csp)
    return {
      htmlUrl: toAppPageUrl(integrationId, uri),
      ...(csp && { csp }),
      ...(permissions && { permissions }),
      domain
    }
  },
  listTools: async (provider) => ({ tools: await findTools(provider) }),
  async callTool({ provider, ...call }) {
    const tools = await findTools(provider)
    if (!tools.some(({ name }) => name === call.name)) {
      throw new TRPCError({ code: "FORBIDDEN", message: "Apps may not call this tool" })
    }
    return (await appServers.of(provider)).callTool(call)
  },
  listResources: async (provider) => (await appServers.of(provider)).listResources(),
  readResource: async ({ provider, uri }) => (await appServers.of(provider)).readResource({ uri })
})

/** Some tools are there for the model alone. */
async function findTools(provider: AppProvider) {
  const { tools } = await (await appServers.of(provider)).listTools()
  return tools.filter(({ _meta }) => {
    const { visibility } = (_meta?.["ui"] ?? {}) as { readonly visibility?: readonly string[] }
    return visibility?.includes("app") ?? true
  })
}
