/*
 * Finds the plugins that a person may use in the open workspace, and changes them where they are
 * kept. Each list belongs to one owner in one workspace; all goes through those of the colleagues
 * and works out the person's right to each plugin, and find and findOwn search its result. Changes
 * read a whole list and write it back. describePlugin turns a plugin into the form for the
 * outside, without the texts of its components.
 */
import { TRPCError } from "@trpc/server"
import type { PluginComponentKind } from "#shared/records/plugins/pluginComponentKinds.ts"
import type { Plugin } from "#shared/service/plugins.ts"
import type { PrimitiveRelation } from "#shared/service/shares.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { getGivenRelation, type Given } from "../people/getGivenRelation.ts"
import type { Person } from "../people/People.ts"
import { builtInPlugins } from "./builtInPlugins.ts"
import type { PluginPackage } from "./PluginPackage.ts"

export interface StoredPlugin extends PluginPackage, Given {
  readonly id: string
}

/** One that the person may use. */
export interface KnownPlugin extends StoredPlugin {
  /** Null for those that come with the service. */
  readonly owner: Person | null
  /**
   * Worked out for the person who asks, so it differs between people.
   */
  readonly right: "owner" | PrimitiveRelation
}

/** What one person has in the open workspace: each plugin is kept with whoever has added it. */
export class PluginStore {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  /** The person's own come first. */
  all(): readonly KnownPlugin[] {
    const { colleagues, person } = this.#account
    const added = colleagues.flatMap((owner) =>
      this.#readOf(owner.id).flatMap((plugin): KnownPlugin[] => {
        // Ownership goes before shares; null means that nothing is given, and the plugin is left
        // out.
        const right = owner.id === person.id ? "owner" : getGivenRelation(plugin, person.id)
        return right ? [{ ...plugin, owner, right }] : []
      })
    )
    const isOwn = ({ right }: KnownPlugin): boolean => right === "owner"
    return [...added.filter(isOwn), ...added.filter((plugin) => !isOwn(plugin)), ...builtInPlugins]
  }

  find(pluginId: string): KnownPlugin {
    // One that isn't shared with the person is missed just like one that doesn't exist.
    return findOne(this.all(), ({ id }) => id === pluginId)
  }

  findOwn(pluginId: string): KnownPlugin {
    const plugin = this.find(pluginId)
    if (plugin.right !== "owner") throw new TRPCError({ code: "FORBIDDEN" })
    return plugin
  }

  add(plugin: StoredPlugin): void {
    const { id } = this.#account.person
    this.#writeOf(id, [...this.#readOf(id), plugin])
  }

  change({ id, owner, right }: KnownPlugin, change: Partial<StoredPlugin>): void {
    // Those that come with the service have no owner and can't be changed. An editor passes, and
    // the change goes to the owner's list.
    if (!owner || right === "viewer") throw new TRPCError({ code: "FORBIDDEN" })
    const plugins = this.#readOf(owner.id)
    // Starts from the stored plugin, since the given one also carries owner and right, which
    // aren't part of what is stored.
    const changed = { ...findOne(plugins, (plugin) => plugin.id === id), ...change }
    this.#writeOf(
      owner.id,
      plugins.map((plugin) => (plugin.id === id ? changed : plugin))
    )
  }

  remove({ id }: KnownPlugin): void {
    // Only the person's own list is touched; with somebody else's plugin nothing is removed, and
    // nothing is thrown.
    const ownerId = this.#account.person.id
    this.#writeOf(
      ownerId,
      this.#readOf(ownerId).filter((plugin) => plugin.id !== id)
    )
  }

  #readOf(ownerId: string): readonly StoredPlugin[] {
    return this.#account.hereOf(ownerId).read("added-plugins", [])
  }

  #writeOf(ownerId: string, plugins: readonly StoredPlugin[]): void {
    this.#account.hereOf(ownerId).write("added-plugins", plugins)
  }
}

export function describePlugin(plugin: KnownPlugin): Plugin {
  const { id, name, displayName, description, icon, components, workspaceRelation, owner } = plugin
  const list = (kind: PluginComponentKind) =>
    components
      .filter((component) => component.kind === kind)
      .map(({ name, description }) => ({ name, description }))
  // Without an owner, registry and owner both come out as null.
  return {
    id,
    name,
    displayName,
    description,
    icon,
    status: "ready",
    skills: list("skill"),
    connectors: list("connector"),
    commands: list("command"),
    agents: list("agent"),
    sharing: { scope: workspaceRelation ? "workspace" : "private" },
    registry: owner && { pluginId: id },
    owner: owner && { id: owner.id, name: owner.name }
  }
}
