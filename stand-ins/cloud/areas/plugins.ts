/*
 * Manages the plugins of an account: uploaded packages, sharing, and plugins that an answer in a
 * chat proposes. `PluginStore` holds them, and `describePlugin` turns them into what the app gets.
 * Uploads and proposals both end in the store, and both refuse reserved names first. Every change
 * to sharing passes through `findToShare`, which checks permission before it looks up the plugin.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import { MAX_PLUGIN_UPLOAD_BYTES } from "#shared/records/plugins/pluginUpload.ts"
import type { PluginsHandlers } from "#shared/service/plugins.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import type { PrimitiveRelation } from "#shared/service/shares.ts"
import { findOne } from "../base/findOne.ts"
import type { Chats } from "../chats/Chats.ts"
import { findProposal } from "../chats/findProposal.ts"
import type { Account } from "../people/Account.ts"
import { changeShares } from "../people/changeShares.ts"
import type { PackageComponent } from "../plugins/PluginPackage.ts"
import { describePlugin, PluginStore, type KnownPlugin } from "../plugins/PluginStore.ts"
import { PluginRefusal, readPluginPackage } from "../plugins/readPluginPackage.ts"

export const plugins = (account: Account, chats: Chats): PluginsHandlers => {
  const store = new PluginStore(account)
  const get = (pluginId: string) => describePlugin(store.find(pluginId))

  // Sharing needs the organization's flag to be exactly `true`. Giving the relation "editor" also
  // needs the role of an admin; an admin without the flag is refused as well.
  const findToShare = (pluginId: string, given: readonly PrimitiveRelation[]): KnownPlugin => {
    const { organization, person } = account
    const mayShareForEditing = person.roles[organization.id] === "admin"
    const isAllowed = mayShareForEditing || !given.includes("editor")
    if (!isAllowed || organization.featureFlags["plugin_sharing"] !== true) {
      throw new TRPCError({ code: "FORBIDDEN" })
    }
    return store.findOwn(pluginId)
  }

  return {
    list: () => store.all().map(describePlugin),
    get,
    component({ pluginId, kind, name }) {
      const { components } = store.find(pluginId)
      const isMeant = (component: PackageComponent): boolean =>
        component.kind === kind && component.name === name
      return { kind, name, markdown: findOne(components, isMeant).markdown }
    },
    async upload(file) {
      const id = randomUUID()
      try {
        // Nothing reads a file that is too large anyway.
        if (file.size > MAX_PLUGIN_UPLOAD_BYTES) throw new PluginRefusal("too_large")
        // The size is checked before this line, so a file over the limit is never read into
        // memory.
        const plugin = readPluginPackage(await file.bytes())
        const { name } = plugin
        if (isReserved(name)) throw new PluginRefusal("reserved_name", name)
        // The search for a taken name and the adding belong together: a plugin of the same name
        // that came in between would leave two.
        account.own.atOnce(() => {
          if (store.all().some((other) => other.name === name)) {
            throw new PluginRefusal("name_taken", name)
          }
          // `notShared` and `id` come after the package, so nothing in it can set them.
          store.add({ ...plugin, ...notShared, id })
        })
      } catch (error) {
        // Only refusals become an answer with a reason for the app. Any other error goes on
        // unchanged.
        if (!(error instanceof PluginRefusal)) throw error
        throw new TRPCError({
          code: "UNPROCESSABLE_CONTENT",
          cause: new RefusalDetails({ reason: error.details })
        })
      }
      return get(id)
    },
    remove: (pluginId) => store.remove(store.findOwn(pluginId)),
    shares(pluginId) {
      const { workspaceRelation, shares } = store.findOwn(pluginId)
      const subject = { workspace: account.workspace.id }
      // The relation of the workspace is kept apart from the other shares, and is put before them
      // here as one more share.
      return workspaceRelation ? [{ subject, relation: workspaceRelation }, ...shares] : [...shares]
    },
    changeShares({ pluginId, ...change }) {
      // Only added relations count for the check, so taking an editor away needs no admin.
      const given = change.add.map(({ relation }) => relation)
      const plugin = findToShare(pluginId, given)
      store.change(plugin, { shares: changeShares(plugin.shares, change) })
    },
    setSharingScope({ pluginId, sharingScope, workspaceRelation = "viewer" }) {
      const plugin = findToShare(pluginId, [workspaceRelation])
      // Any scope but "workspace" stores `null`, whatever relation was sent along.
      store.change(plugin, {
        workspaceRelation: sharingScope === "workspace" ? workspaceRelation : null
      })
    },
    saveProposal: (request) =>
      account.own.atOnce(() => {
        const { proposal, markSaved } = findProposal(chats, request, "plugin_change_proposal")
        const { pluginName: name, description = "", components: proposed = [] } = proposal
        refuseReservedName(name)
        const before = store.all().find((plugin) => plugin.name === name)
        // A proposal that was saved before gives the plugin as it is now, without writing again.
        // If that plugin has been deleted since, `before` is undefined, and it is added anew.
        if (before && proposal.state === "validated") return describePlugin(before)
        const components = proposed.map((component): PackageComponent => {
          // A proposal brings names and descriptions, no markdown. A component known by name keeps
          // its text; a new one called “letters” starts with the heading “# letters” and its
          // description below. Components that the proposal leaves out are not carried over.
          const known = before?.components.find((other) => other.name === component.name)
          const { name, description = "" } = component
          const markdown = known?.markdown ?? `# ${name}\n\n${description}\n`
          return { kind: "skill", name, description, markdown }
        })
        // A changed plugin keeps its id, so whatever refers to it still finds it.
        const id = before?.id ?? randomUUID()
        if (before) store.change(before, { description, components })
        else store.add({ ...notShared, id, name, displayName: name, description, components })
        // Marked after the store has taken the plugin: when that throws, the proposal does not
        // count as saved.
        markSaved()
        return get(id)
      })
  }
}

const notShared = { workspaceRelation: null, shares: [] }

/** Begins the names of plugins that come with the service. */
const ownNamespace = "oska"

/**
 * The hyphen is part of the check: “oska” and “oska-mail” are reserved, “oskar” is not.
 */
const isReserved = (name: string): boolean =>
  name === ownNamespace || name.startsWith(`${ownNamespace}-`)

function refuseReservedName(name: string): void {
  if (!isReserved(name)) return
  // The bare name is refused without details; only names that begin with it and a hyphen get the
  // reserved namespace as the reason.
  if (name === ownNamespace) throw new TRPCError({ code: "UNPROCESSABLE_CONTENT" })
  throw new TRPCError({
    code: "UNPROCESSABLE_CONTENT",
    cause: new RefusalDetails({ reservedPluginNamespace: ownNamespace })
  })
}
