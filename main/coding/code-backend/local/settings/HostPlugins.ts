/*
 * Lists the plugins of this machine and of its linked projects, reads the details of one, and
 * switches them on or off. The list is put together from one request for the machine and one for
 * each linked checkout, which are then compared by plugin name. A place, meaning a project or the
 * whole machine, is turned into request parameters by skillCheckout before a plugin is read or
 * switched. After a successful switch the callback given to the constructor is told.
 */
import {
  AppServerLocalPluginListResponseSchema,
  AppServerLocalPluginResponseSchema,
  AppServerLocalPluginSetEnabledResponseSchema,
  type AppServerLocalPlugin
} from "#shared/desktop/agent-runtime/skills.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type {
  LocalPlugin,
  LocalPluginAddress,
  LocalPluginDetails,
  LocalPluginException,
  LocalPluginList,
  LocalPluginSwitched
} from "#shared/records/local-plugins/LocalPlugin.ts"
import { KeyedQueue } from "../../../agent-runtime/index.ts"
import type { LocalBackend, Skills } from "../LocalBackend.ts"
import { logCheckoutListFailure } from "../skills/logCheckoutListFailure.ts"

/** Of one project's folder; it may lie on a drive that is away. */
const LIST_TIMEOUT_MS = 5000

type Backend = Pick<LocalBackend, "catalogueConnection"> & {
  readonly projects: Pick<LocalBackend["projects"], "projects">
  readonly skills: Pick<Skills, "linkedCheckouts" | "skillCheckout">
}

/** A plugin's switch; without a place it is one of the whole machine. */
interface PluginSwitch extends Partial<LocalPluginAddress> {
  readonly name: string
  readonly enabled: boolean
  readonly turnOffCollisions?: boolean | undefined
}

/** Plugins on this machine. */
export class HostPlugins {
  readonly #backend: Backend
  /**
   * There is a single key, so all switches made through this object run one after another,
   * whatever plugin or project they concern.
   */
  readonly #switches = new KeyedQueue<"plugins">()
  readonly #pluginsSwitched: () => void

  constructor(backend: Backend, pluginsSwitched: () => void) {
    this.#backend = backend
    this.#pluginsSwitched = pluginsSwitched
  }

  /** As the runtime finds them at one place, with what it could not read there. */
  async listHostPlugins(projectRoot?: string) {
    // Without a root the parameters stay empty and the answer is about the whole machine. With
    // one, the folder is named and trustWorkspace is set for the request.
    const connection = await this.#backend.catalogueConnection()
    return connection.requestParsed(
      "plugins/local/list",
      projectRoot === undefined ? {} : { projectRoot, trustWorkspace: true },
      AppServerLocalPluginListResponseSchema
    )
  }

  /** A plugin of the whole machine can come to something else in one project. */
  async list(): Promise<LocalPluginList> {
    // The machine's own list is required, so its failure fails the whole call. A failure in a
    // single project is caught further down and only reported.
    const [own, checkouts] = await Promise.all([
      this.listHostPlugins(),
      this.#backend.skills.linkedCheckouts()
    ])
    // A set, because a project with several checkouts could fail more than once and should still
    // be named once.
    const unreadable = new Set<string>()
    const listed = await Promise.all(
      checkouts.map(async ({ projectId, directoryPath }) => {
        try {
          // The limit applies to each checkout and the waits overlap: two folders that don't
          // answer cost about 5 seconds together, not 10. A failed checkout gives an empty list,
          // so the others are still shown.
          const listing = this.listHostPlugins(directoryPath)
          return (await withTimeout(LIST_TIMEOUT_MS, listing)).plugins
        } catch (error) {
          await logCheckoutListFailure(`the plugins of project ${projectId}`, directoryPath, error)
          unreadable.add(projectId)
          return []
        }
      })
    )
    // Promise.all keeps the order of its input, so the list at a given place belongs to the
    // checkout at that place and can't be missing.
    const ofProjects = checkouts.map((checkout, place) => ({ checkout, plugins: listed[place]! }))
    // For a machine plugin "lint", a project adds an exception if its listing also has a "lint"
    // that isn't its own and whose effective value differs. An equal value, or no such plugin,
    // adds nothing. An unreadable project has an empty list and so adds no exceptions.
    const exceptionsOf = ({ name, effective }: AppServerLocalPlugin): LocalPluginException[] =>
      ofProjects.flatMap(({ checkout: { projectId }, plugins }) => {
        const there = plugins.find((plugin) => !isOfProject(plugin) && plugin.name === name)
        return there && there.effective !== effective ? { projectId, ...reachOf(there) } : []
      })
    // Unreadable projects are reported by name. One that isn't in this map is reported by its id.
    const names = new Map(
      (await this.#backend.projects.projects()).map(({ id, name }) => [id, name])
    )
    // A project's listing repeats the machine's plugins. Only those of project scope are taken
    // from it, or a machine plugin would show up again for each checkout.
    return {
      plugins: [
        ...own.plugins.map((plugin) => toLocalPlugin(plugin, ofMachine, exceptionsOf(plugin))),
        ...ofProjects.flatMap(({ checkout, plugins }) =>
          plugins.filter(isOfProject).map((plugin) => toLocalPlugin(plugin, checkout))
        )
      ],
      unreadableProjects: [...unreadable].map((id) => names.get(id) ?? id)
    }
  }

  async readDetails({ name, ...place }: LocalPluginAddress): Promise<LocalPluginDetails> {
    // The place becomes the parameters that the runtime expects, and these are spread in beside
    // the name.
    const { params } = await this.#backend.skills.skillCheckout(place)
    const { plugin, details } = await (
      await this.#backend.catalogueConnection()
    ).requestParsed("plugins/local/read", { name, ...params }, AppServerLocalPluginResponseSchema)
    return { ...details, root: plugin.root }
  }

  /** Two switches at once could each turn off what the other turns on. */
  setHostPluginEnabled({
    name,
    enabled,
    turnOffCollisions,
    ...place
  }: PluginSwitch): Promise<LocalPluginSwitched> {
    return this.#switches.run("plugins", async () => {
      // Looked up inside the queued task, so a waiting switch uses the checkout as it is when its
      // turn comes.
      const { checkout, params } = await this.#backend.skills.skillCheckout(place)
      const { plugin, turnedOff } = await (
        await this.#backend.catalogueConnection()
      ).requestParsed(
        "plugins/local/setEnabled",
        { name, enabled, ...(turnOffCollisions && { turnOffCollisions }), ...params },
        AppServerLocalPluginSetEnabledResponseSchema
      )
      // Reached only when the runtime has answered and the answer has parsed. A failed switch
      // throws before this and tells nobody.
      this.#pluginsSwitched()
      // No exceptions are worked out here, so the returned plugin has an empty list of them. Only
      // list() compares projects.
      return { plugin: toLocalPlugin(plugin, checkout), turnedOff }
    })
  }
}

/**
 * Null in both fields marks a plugin that belongs to no project.
 */
const ofMachine = { projectId: null, directoryPath: null }

const isOfProject = ({ scope }: AppServerLocalPlugin): boolean => scope === "project"

/**
 * An unknown effective value is left out altogether, so the key is either absent or has a value.
 */
const reachOf = ({ effective, collidesWith }: AppServerLocalPlugin) => ({
  ...(effective !== undefined && { effective }),
  collidesWith
})

/** Pages find the connectors in the account's catalogue, which this machine doesn't have. */
const toLocalPlugin = (
  plugin: AppServerLocalPlugin,
  checkout: Omit<LocalPluginAddress, "name">,
  exceptions: readonly LocalPluginException[] = []
): LocalPlugin => {
  const { name, displayName, description, icon, enabled, locked, unsupportedParts } = plugin
  // The package is always given as ready. Of each connector only the id is known here, so its
  // other fields are null or "unknown".
  return {
    name,
    ...checkout,
    displayName,
    description,
    icon,
    enabled,
    locked,
    unsupportedParts,
    ...reachOf(plugin),
    package: { status: "ready", progress: null },
    exceptions,
    connectors: plugin.connectors.map(({ id }) => ({
      id,
      displayName: null,
      connectorId: null,
      status: "unknown"
    })),
    starterPrompt: plugin.starterPrompt ?? null
  }
}
