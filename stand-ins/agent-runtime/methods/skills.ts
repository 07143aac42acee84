/*
 * Lists, reads, writes and switches the skills and plugins of the home folder or of a project,
 * where an undefined `projectRoot` means home. Whether one is on isn't kept with its files: a
 * single stored list, "off", holds the folders that are switched off. `isOff` reads that list and
 * `switchPart` changes it, so equal names in home and in a project are switched apart. Handlers
 * that change local files or switches do their checks first, then the change, and at last announce
 * which area is new.
 */
import { join } from "node:path"
import type {
  AppServerLocalPlugin,
  AppServerLocalSkill,
  AppServerSkill,
  pluginMethods,
  skillMethods
} from "#shared/desktop/agent-runtime/skills.ts"
import { normalizeSkillName } from "#shared/records/skills/normalizeSkillName.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import {
  describePlugins,
  readPlugins,
  type InstalledPlugin,
  type PluginFolder
} from "../machine/plugins.ts"
import {
  deleteSkillFiles,
  listSkillFiles,
  readSkillFiles,
  writeSkillFiles,
  type SkillFiles
} from "../machine/skills.ts"
import type { Runtime } from "../sessions/Runtime.ts"
import type { HandlersOf } from "./Handlers.ts"

export const skillHandlers: HandlersOf<typeof skillMethods> = {
  "skills/list": (params, runtime) => {
    const session = "sessionId" in params ? runtime.store.require(params.sessionId) : undefined
    // A project's skills are offered only when its folder is trusted, by the request itself or by
    // the session's details. If trust or the folder is missing, `folder` is falsy and only the
    // user's skills and the session's imports remain.
    const folder =
      "cwd" in params
        ? params.trustWorkspace && params.cwd
        : session?.details.isTrusted && session.record.cwd
    // Imported skills are kept with the session as an id and a name, so their description is blank
    // and they count as enabled.
    return {
      skills: [
        ...offerSkills(runtime, undefined, "user"),
        ...(folder ? offerSkills(runtime, folder, "project") : []),
        ...(session?.details.importedSkills ?? []).map(({ skillId, name }) => ({
          name,
          description: "",
          source: "registry",
          skillId,
          userInvocable: true,
          enabled: true
        }))
      ]
    }
  },
  "skills/import": ({ sessionId, skillId }, { sessions }) => {
    const session = sessions.require(sessionId)
    // Refused during a turn, before anything about the session changes.
    if (session.turn) throw new RequestFailed("conflict", "The agent is at work")
    const name = normalizeSkillName(skillId)
    // An id can have nothing left after normalizing, and a skill without a name couldn't be
    // called.
    if (name === "") throw new RequestFailed("invalid_params", `There is no skill "${skillId}"`)
    // Importing the same id again replaces the old entry and moves it to the end, so no id is
    // listed twice.
    const others = (session.details.importedSkills ?? []).filter(
      (skill) => skill.skillId !== skillId
    )
    // The first argument is for the session's record, which stays the same. Imports belong to the
    // details.
    session.change({}, { importedSkills: [...others, { skillId, name }] })
    return { skillName: name }
  },

  "skills/local/list": ({ projectRoot }, runtime) => ({
    skills: listSkillFiles(skillsOf(runtime, projectRoot)).map((skill) =>
      describeSkill(runtime, projectRoot, skill)
    )
  }),
  "skills/local/read": ({ name, projectRoot }, runtime) => ({
    skill: describeSkill(runtime, projectRoot, readSkillFiles(skillsOf(runtime, projectRoot), name))
  }),
  "skills/local/write": (params, runtime) => {
    // `skill` is what remains for the files. The version and the switch are handled apart from
    // them.
    const { projectRoot, expectedVersion, enabled, ...skill } = params
    const { plugins } = pluginsOf(runtime, projectRoot)
    // A skill may not carry the namespace of a plugin that is on in the same root. Plugins that
    // are off don't count. The check stands before the write, so a refusal leaves the files alone.
    const collidesWith = plugins
      .filter((plugin) => !isOff(runtime, plugin.root) && plugin.namespace === skill.name)
      .map(({ name }) => name)
    if (collidesWith.length > 0) throw refuseCollision(collidesWith)
    const root = skillsOf(runtime, projectRoot)
    const written = writeSkillFiles(root, skill, expectedVersion ?? undefined)
    // Without `enabled` the switch isn't touched: a skill that was off stays off when its text is
    // rewritten.
    if (enabled !== undefined) switchPart(runtime, join(root, skill.name), enabled)
    tellChange(runtime, "skills")
    return { skill: describeSkill(runtime, projectRoot, written) }
  },
  "skills/local/setEnabled": ({ name, enabled, projectRoot }, runtime) => {
    const root = skillsOf(runtime, projectRoot)
    // Read before the switch, so that a failed read leaves the list of switched-off folders as it
    // was.
    const skill = readSkillFiles(root, name)
    switchPart(runtime, join(root, name), enabled)
    tellChange(runtime, "skills")
    return { skill: describeSkill(runtime, projectRoot, skill) }
  },
  "skills/local/delete": ({ name, projectRoot }, runtime) => {
    const root = skillsOf(runtime, projectRoot)
    deleteSkillFiles(root, name)
    // Takes the folder off the list. Otherwise a later skill of the same name would start switched
    // off.
    switchPart(runtime, join(root, name), true)
    tellChange(runtime, "skills")
  }
}

export const pluginHandlers: HandlersOf<typeof pluginMethods> = {
  "plugins/local/list": ({ projectRoot }, runtime) => {
    const { plugins, issues } = pluginsOf(runtime, projectRoot)
    return { plugins: describe(runtime, plugins), issues }
  },
  "plugins/local/read": ({ name, projectRoot }, runtime) => {
    const { plugins } = pluginsOf(runtime, projectRoot)
    // The details come from the plugin as installed, while `describe` gives the form that also
    // knows about collisions.
    const installed = plugins.find((plugin) => plugin.name === name)
    if (!installed) throw missingPlugin(name)
    const { version, author, license, homepage, parts } = installed
    return {
      plugin: requirePlugin(describe(runtime, plugins), name),
      details: {
        version,
        author,
        license,
        homepage,
        skills: [...parts.skills],
        commands: [...parts.commands],
        agents: [...parts.agents],
        hooks: [...parts.hooks]
      }
    }
  },
  "plugins/local/setEnabled": (params, runtime) => {
    const { name, enabled, turnOffCollisions = false, projectRoot } = params
    const { plugins } = pluginsOf(runtime, projectRoot)
    const { collidesWith, root } = requirePlugin(describe(runtime, plugins), name)
    // Turning a plugin on while others collide with it needs the caller's consent. Turning one off
    // is never refused for a collision.
    if (enabled && collidesWith.length > 0 && !turnOffCollisions)
      throw refuseCollision(collidesWith)
    // If plugin A collides with B and C, turning A on with consent switches B and C off and names
    // both in the answer. Turning A off leaves them alone.
    const turnedOff = enabled ? collidesWith : []
    for (const other of plugins)
      if (turnedOff.includes(other.name)) switchPart(runtime, other.root, false)
    switchPart(runtime, root, enabled)
    tellChange(runtime, "plugins")
    // Described anew, because the description from above was made before the switches. The list of
    // plugins can be used again: `isOff` reads the stored state each time.
    return { plugin: requirePlugin(describe(runtime, plugins), name), turnedOff }
  },
  "plugins/reload": (_, runtime) => runtime.reloadServers()
}

const skillsOf = ({ home }: Runtime, projectRoot: string | undefined): string =>
  projectRoot === undefined ? join(home, "skills") : join(projectRoot, ".oska", "skills")

export const pluginsOf = ({ home }: Runtime, projectRoot: string | undefined): PluginFolder =>
  projectRoot === undefined
    ? readPlugins(join(home, "plugins"), "user")
    : readPlugins(join(projectRoot, ".oska", "plugins"), "project")

const offerSkills = (
  runtime: Runtime,
  projectRoot: string | undefined,
  source: string
): readonly AppServerSkill[] => {
  // The root's own skills are listed even when they are off, with `enabled` telling which. Skills
  // of a plugin that is off are left out altogether.
  const own = listSkillFiles(skillsOf(runtime, projectRoot)).map((skill) => ({
    name: skill.name,
    description: skill.description,
    source,
    userInvocable: true,
    enabled: describeSkill(runtime, projectRoot, skill).enabled
  }))
  const plugins = pluginsOf(runtime, projectRoot).plugins.filter(
    ({ root }) => !isOff(runtime, root)
  )
  // The namespace goes in front, so skill "draw" of a plugin with namespace "art" is offered as
  // "art:draw" and can stand beside a skill called "draw".
  const brought = plugins.flatMap((plugin) =>
    listSkillFiles(join(plugin.root, "skills")).map(({ name, description }) => ({
      name: `${plugin.namespace}:${name}`,
      description,
      source: "plugin",
      userInvocable: true,
      enabled: true
    }))
  )
  return [...own, ...brought]
}

/**
 * The folder path built here must be the same as the one given to `switchPart`, or the switch
 * wouldn't be found.
 */
const describeSkill = (
  runtime: Runtime,
  projectRoot: string | undefined,
  skill: SkillFiles
): AppServerLocalSkill => ({
  ...skill,
  enabled: !isOff(runtime, join(skillsOf(runtime, projectRoot), skill.name))
})

const describe = (
  runtime: Runtime,
  plugins: readonly InstalledPlugin[]
): AppServerLocalPlugin[] => [...describePlugins(plugins, ({ root }) => isOff(runtime, root))]

/**
 * Works on described plugins, so a caller gets `collidesWith` along with the root.
 */
function requirePlugin(
  plugins: readonly AppServerLocalPlugin[],
  name: string
): AppServerLocalPlugin {
  const plugin = plugins.find((each) => each.name === name)
  if (!plugin) throw missingPlugin(name)
  return plugin
}

const missingPlugin = (name: string): RequestFailed =>
  new RequestFailed("not_found", `No plugin is called "${name}"`)

/**
 * The names go out twice: in the text for people, and as a list so that a client can offer to turn
 * them off.
 */
const refuseCollision = (collidesWith: readonly string[]): RequestFailed =>
  new RequestFailed("conflict", `${collidesWith.join(", ")} has tools of the same name`, {
    reason: "config_change_refused",
    configChangeReason: "namespace_collision",
    collidesWith
  })

/** Skills and plugins are on until somebody switches them off. */
export const isOff = ({ store }: Runtime, folder: string): boolean =>
  store.readThing<readonly string[]>("off", []).includes(folder)

function switchPart({ store }: Runtime, folder: string, isOn: boolean): void {
  store.changeThing<readonly string[]>("off", [], (off) => {
    // Removing the folder first keeps it from being listed twice when it is switched off again.
    const others = off.filter((other) => other !== folder)
    return isOn ? others : [...others, folder]
  })
}

const tellChange = (runtime: Runtime, area: "skills" | "plugins"): void =>
  runtime.announce("all", "config/updated", { areas: [area] })
