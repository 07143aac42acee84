/*
 * Stands in for the service in examples of the plugin pages, with answers by procedure name. The
 * plugins and shares it is given are its state: uploads and share changes reassign these
 * parameters, so later reads see the result. Changes of shares first wait for beforeChange, which
 * lets an example hold them back or make them fail.
 */
import type { Plugin, PluginSharesChange, PluginSharingScope } from "#shared/service/plugins.ts"
import type { Share } from "#shared/service/shares.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"

/**
 * The fields given win over the defaults, but one by one: another id leaves registry.pluginId as
 * it is. Several plugins in one example need ids of their own, since plugins.get answers with the
 * first match.
 */
export const aPlugin = (fields: Partial<Plugin> = {}): Plugin => ({
  id: "b1a6e7d5-0000-4000-8000-000000000001",
  name: "harbour-letters",
  displayName: "Harbour letters",
  description: "Writes to the harbour office",
  status: "ready",
  skills: [{ name: "mooring", description: "Asks for a mooring" }],
  connectors: [],
  commands: [{ name: "tide", description: "" }],
  agents: [],
  sharing: { scope: "private" },
  registry: { pluginId: "b1a6e7d5-0000-4000-8000-000000000001" },
  owner: { id: "nora", name: "Nora Lindqvist" },
  ...fields
})

interface PluginsService {
  readonly plugins?: readonly Plugin[]
  /** Lists none. */
  readonly isDown?: boolean
  readonly shares?: readonly Share[]
  /** Of each component. */
  readonly markdown?: string | null
  readonly mayShareForEditing?: boolean
  readonly upload?: () => Plugin
  /** Is asked before each change of the shares, which waits for it and fails with it. */
  readonly beforeChange?: () => Promise<void>
}

/** A service with plugins. Gives the calls, in their order. */
export function answerPlugins({
  plugins = [],
  isDown = false,
  shares = [],
  markdown = null,
  mayShareForEditing = true,
  upload,
  beforeChange = async () => {}
}: PluginsService): readonly string[] {
  const { organization } = aSession()
  const featureFlags = { plugin_sharing: true }
  return answerService({
    "user.session": () => aSession({ organization: { ...organization, featureFlags } }),
    "permission.check": () => mayShareForEditing,
    ...(!isDown && { "plugins.list": () => ({ plugins }) }),
    "plugins.get": ({ pluginId }: { pluginId: string }) =>
      plugins.find(({ id }) => id === pluginId),
    "plugins.component": (request: object) => ({ ...request, markdown }),
    ...(upload && {
      "plugins.upload": () => {
        // Appended before it is returned, so that a list or get right after the upload finds it.
        const plugin = upload()
        plugins = [...plugins, plugin]
        return plugin
      }
    }),
    "plugins.shares": () => shares,
    // Removes first and adds after, so a changed relation can be sent as both. With shares for A
    // and B, removing A and adding A with another relation leaves B, then the new A.
    async "plugins.changeShares"({ add, remove }: PluginSharesChange) {
      await beforeChange()
      // Subjects are objects, which a Set would compare by identity, so their JSON text is
      // compared. Two subjects match only if their keys also come in the same order.
      const removed = new Set(remove.map(({ subject }) => JSON.stringify(subject)))
      const others = shares.filter(({ subject }) => !removed.has(JSON.stringify(subject)))
      shares = [...others, ...add]
    },
    // Replaces all shares, those of single people too: with a relation, one share for the
    // workspace remains, without one, none. The sharing field of the plugin itself stays as it was
    // given.
    async "plugins.setSharingScope"({ workspaceRelation: relation }: PluginSharingScope) {
      await beforeChange()
      shares = relation ? [{ subject: { workspace: "studio" }, relation }] : []
    },
    "principals.get": ({ id, kind }: { id: string; kind: string }) => ({
      id,
      kind,
      name: id === "nora" ? "Nora Lindqvist" : "Idris Okafor"
    })
  })
}
