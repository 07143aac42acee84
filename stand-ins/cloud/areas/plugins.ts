import type { Plugin, PluginsHandlers } from "#shared/service/plugins.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { Chats } from "../chat/Chats.ts"
import { findProposal } from "../chat/findProposal.ts"
import type { Account } from "../people/Account.ts"
import { findOne } from "./findOne.ts"

const firstPlugins: readonly Plugin[] = [
  {
    id: "b1a6e7d5-0000-4000-8000-000000000001",
    name: "harbour-office",
    displayName: "Harbour office",
    description: "Forms and letters of the harbour",
    icon: { variant: "brand", glyph: "plugin" },
    status: "ready",
    components: [{ kind: "skill", name: "berth-request", description: "Asks for a berth" }],
    sharing: { scope: "workspace" }
  }
]

export const plugins = (account: Account, chats: Chats): PluginsHandlers => {
  const read = () => account.here.read("plugins", firstPlugins)
  const get = (pluginId: string): Plugin => findOne(read(), ({ id }) => id === pluginId)
  return {
    list: () => [...read()],
    get,
    saveProposal: (request) =>
      account.own.atOnce(() => {
        const { proposal, markSaved } = findProposal(chats, request, "plugin_change_proposal")
        const { pluginName, description = "", components = [] } = proposal
        refuseReservedName(pluginName)
        const before = read().find(({ name }) => name === pluginName)
        if (before && proposal.state === "validated") return before
        const changed: Plugin = {
          id: randomUUID(),
          name: pluginName,
          displayName: pluginName,
          status: "ready",
          sharing: { scope: "private" },
          ...before,
          description,
          components: components.map(({ name, description = "" }) => ({
            kind: "skill",
            name,
            description
          }))
        }
        const others = read().filter(({ name }) => name !== pluginName)
        account.here.write("plugins", [...others, changed])
        markSaved()
        return changed
      }),
    component({ pluginId, kind, name }) {
      const component = findOne(
        get(pluginId).components,
        (component) => component.kind === kind && component.name === name
      )
      return { kind, name, markdown: `# ${name}\n\n${component.description}.\n` }
    }
  }
}

/** Begins the names of plugins that come with the service. */
const ownNamespace = "oska"

function refuseReservedName(name: string): void {
  if (name === ownNamespace) throw new TRPCError({ code: "UNPROCESSABLE_CONTENT" })
  if (!name.startsWith(`${ownNamespace}-`)) return
  throw new TRPCError({
    code: "UNPROCESSABLE_CONTENT",
    cause: new RefusalDetails({ reservedPluginNamespace: ownNamespace })
  })
}
