/*
 * Connects apps to the MCP servers behind them: their pages, tools and resources. Tools may belong
 * to one of the service's own servers or to a connector that somebody added, and one helper picks
 * the way. Pages and resources are read from the service's own servers alone. The remaining
 * connector requests are taken over from the handlers passed in.
 */
import type { Client } from "@modelcontextprotocol/client"
import { TRPCError } from "@trpc/server"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import type { ConnectorsHandlers } from "#shared/service/connectors.ts"
import type { IntegrationsHandlers, UiResource } from "#shared/service/integrations.ts"
import { declarePolicy } from "../app-sandbox/declaredPolicies.ts"
import { sandboxDomain } from "../app-sandbox/sandboxDomain.ts"
import { toAppPageUrl } from "../app-servers/answerAppPage.ts"
import { appServers } from "../app-servers/AppServers.ts"
import { findAppTools } from "../app-servers/findAppTools.ts"
import { ConnectorStore } from "../connectors/ConnectorStore.ts"
import { callTakesAtMostMs } from "../connectors/ConnectorTools.ts"
import { withConnector } from "../connectors/withConnector.ts"
import type { Account } from "../people/Account.ts"

export const integrations = (
  account: Account,
  connectors: ConnectorsHandlers
): IntegrationsHandlers => ({
  ...connectors,
  // Returns an address for the page instead of its text, together with the domain to show it under
  // and what the page declares about itself.
  async readUiResource({ provider, uri }) {
    const server = await appServers.of(provider)
    // Only the first content counts. An empty list leaves page undefined and ends in NOT_FOUND.
    const [page] = (await server.readResource({ uri })).contents
    if (!page) throw new TRPCError({ code: "NOT_FOUND", message: "The app has no such page" })
    const { _meta: meta } = page
    // A page without metadata yields an empty object, so both values are undefined and their keys
    // are left out of the answer.
    const { csp, permissions } = (meta?.["ui"] ?? {}) as Partial<UiResource>
    const { integrationId = "" } = provider
    const domain = sandboxDomain(account, integrationId)
    // Done before the answer goes out, so the policy is known by the time the caller loads the
    // page from that domain. It is called without a csp too.
    declarePolicy(domain, csp)
    return {
      htmlUrl: toAppPageUrl(integrationId, uri),
      ...(csp && { csp }),
      ...(permissions && { permissions }),
      domain
    }
  },
  listTools: (provider) =>
    askServer(account, provider, async (server) => ({ tools: await findAppTools(server) })),
  callTool: ({ provider, ...call }) =>
    askServer(account, provider, async (server) => {
      // The tools are asked for again at each call, so the check uses the server's present list. A
      // name that findAppTools leaves out is refused before it reaches the server, even if the
      // server has such a tool.
      const tools = await findAppTools(server)
      if (!tools.some(({ name }) => name === call.name)) {
        throw new TRPCError({ code: "FORBIDDEN", message: "Apps may not call this tool" })
      }
      return server.callTool(call)
    }),
  // Unlike the tools, this and the next request go directly to the service's own servers, without
  // the way through a connector.
  listResources: async (provider) => (await appServers.of(provider)).listResources(),
  readResource: async ({ provider, uri }) => (await appServers.of(provider)).readResource({ uri })
})

/** The servers of apps are the service's own. All others somebody has connected. */
async function askServer<Answer>(
  account: Account,
  provider: AppProvider,
  ask: (server: Client) => Promise<Answer>
): Promise<Answer> {
  // Both conditions are needed: an app of the service can also come with the type "connector", and
  // must not be looked up among the account's connectors. Only the way through a connector carries
  // the time limit.
  const { type, integrationId = "" } = provider
  return type === "connector" && !appServers.has(integrationId)
    ? withConnector(new ConnectorStore(account), integrationId, ask, callTakesAtMostMs)
    : ask(await appServers.of(provider))
}
