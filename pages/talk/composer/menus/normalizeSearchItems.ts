/*
 * Turns skills, plugins, topics, connectors, agents, libraries and tools into one common shape, so
 * that a single search and a single menu can handle them. Each item carries a type to tell it
 * apart, a name to show, a text to search in, and the untouched source under data for whoever acts
 * on the choice. Empty descriptions from several sources become undefined.
 */
import type { Agent } from "#shared/service/agent.ts"
import type { ConnectorIntegration } from "#shared/service/connectors.ts"
import type { Library } from "#shared/service/library.ts"
import { formatChatSkillLabel } from "../defaults/getNewChatComposerDefaults.ts"
import type {
  HostPlugin,
  HostSkill,
  KnowledgeTopic,
  RegistrySkill,
  ServicePlugin,
  SlashCommandItemOf
} from "./SlashCommandItem.ts"

/** The nearer a skill lies to the work, the earlier it comes. */
const hostSkillSourceRank = ["project", "user", "plugin"]

/**
 * A source that isn't in the ranking comes after all that are: "project" gives 0, "plugin" 2, and
 * anything else 3.
 */
const rankOf = (source: string): number => {
  const rank = hostSkillSourceRank.indexOf(source)
  return rank === -1 ? hostSkillSourceRank.length : rank
}

/**
 * Sorting works on a copy and is stable, so skills of the same source keep the order in which they
 * came.
 */
export const normalizeHostSkillSearchItems = (
  skills: readonly HostSkill[],
  pill: (skill: HostSkill) => string | undefined = () => undefined
): SlashCommandItemOf<"skill">[] =>
  skills
    .toSorted((a, b) => rankOf(a.source) - rankOf(b.source))
    .map((skill) => ({
      type: "skill",
      id: skill.name,
      name: skill.name,
      searchText: skill.name,
      description: skill.description || undefined,
      data: skill,
      origin: "host",
      pill: pill(skill)
    }))

export const normalizeSkillSearchItems = (
  skills: readonly RegistrySkill[]
): SlashCommandItemOf<"skill">[] =>
  skills.map((skill) => {
    // The slug is searched as well as the label, so a skill can be found by either. If both are
    // the same, the text holds it once.
    const name = formatChatSkillLabel(skill)
    return {
      type: "skill",
      id: skill.skillId,
      name,
      searchText: bothNames(name, skill.slug),
      description: skill.description || undefined,
      data: skill
    }
  })

/**
 * A plugin without a status counts as ready; one with any other status is left out.
 */
export const normalizePluginSearchItems = (
  plugins: readonly ServicePlugin[]
): SlashCommandItemOf<"plugin">[] =>
  plugins
    .filter(({ status = "ready" }) => status === "ready")
    .map((plugin) => {
      // A display name of nothing but spaces is trimmed to an empty string, and the plain name
      // takes its place.
      const name = plugin.displayName?.trim() || plugin.name
      return {
        type: "plugin",
        id: plugin.id,
        name,
        searchText: bothNames(name, plugin.name),
        description: plugin.description,
        data: plugin
      }
    })

export const normalizeHostPluginSearchItems = (
  plugins: readonly HostPlugin[]
): SlashCommandItemOf<"plugin">[] =>
  plugins.map((plugin) => ({
    type: "plugin",
    id: plugin.name,
    name: plugin.displayName,
    searchText: bothNames(plugin.displayName, plugin.name),
    description: plugin.description || undefined,
    data: plugin,
    origin: "host"
  }))

/**
 * The raw label goes into the search text, not the formatted one, so typing "cold-room" matches as
 * it is written. The target serves as the id.
 */
export const normalizeKnowledgeTopicSearchItems = (
  topics: readonly KnowledgeTopic[]
): SlashCommandItemOf<"knowledge">[] =>
  topics.map((topic) => ({
    type: "knowledge",
    id: topic.target,
    name: formatKnowledgeTopicLabel(topic.label),
    searchText: [topic.label, topic.name, topic.description ?? ""].join(" "),
    description: topic.description,
    data: topic
  }))

/** "cold-room" reads as "Cold room". */
const formatKnowledgeTopicLabel = (label: string): string => {
  // A run of hyphens and underscores becomes one space, and only the first letter is raised:
  // "cold--room_map" gives "Cold room map". An empty label stays empty.
  const words = label.trim().replaceAll(/[-_]+/g, " ")
  return words.charAt(0).toLocaleUpperCase() + words.slice(1)
}

export const normalizeConnectorSearchItems = (
  connectors: readonly ConnectorIntegration[]
): SlashCommandItemOf<"connector">[] =>
  connectors.map((connector) => ({
    type: "connector",
    id: connector.id,
    name: connector.displayName,
    searchText: connector.displayName,
    data: connector
  }))

/**
 * An agent without a name would be a blank row that no search finds, so it is left out.
 */
export const normalizeAgentSearchItems = (
  agents: readonly Agent[]
): SlashCommandItemOf<"agent">[] =>
  agents
    .filter(({ name }) => name !== "")
    .map((agent) => ({
      type: "agent",
      id: agent.id,
      name: agent.name,
      searchText: agent.name,
      description: agent.description ?? undefined,
      data: agent
    }))

export const normalizeLibrarySearchItems = (
  libraries: readonly Library[]
): SlashCommandItemOf<"library">[] =>
  libraries.map((library) => ({
    type: "library",
    id: library.id,
    name: library.name,
    searchText: library.name,
    description: library.description ?? undefined,
    data: library
  }))

/**
 * The tool's own name remains the id and the data; only its label is shown and searched.
 */
export const normalizeToolSearchItems = (
  tools: readonly string[],
  getLabel: (tool: string) => string
): SlashCommandItemOf<"tool">[] =>
  tools.map((tool) => ({
    type: "tool",
    id: tool,
    name: getLabel(tool),
    searchText: getLabel(tool),
    data: tool
  }))

/** Both can be typed. */
const bothNames = (shown: string, name: string): string =>
  shown === name ? shown : `${shown} ${name}`
