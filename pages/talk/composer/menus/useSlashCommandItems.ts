/*
 * Reads six lists from the service and joins them, together with the composer's tools, into one
 * flat list of menu items. Each list is its own query, which runs only when the menu is wanted and
 * its source is allowed. Rows can therefore appear while other lists are still on their way, and
 * one failed list does not hold back the rest. The state of each query is passed on beside the
 * items.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { getKnowledgeTopicTarget } from "../../../parts/knowledge/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useGetToolLabels } from "../chips/SlashNodeDisplay.tsx"
import { isSettingSuppressed, type ToolsSetting } from "../settings/ChatInputSettings.ts"
import type { SlashCommandSource, SlashCommandSourceAccess } from "./getSlashCommandSourceAccess.ts"
import {
  normalizeAgentSearchItems,
  normalizeConnectorSearchItems,
  normalizeKnowledgeTopicSearchItems,
  normalizeLibrarySearchItems,
  normalizePluginSearchItems,
  normalizeSkillSearchItems,
  normalizeToolSearchItems
} from "./normalizeSearchItems.ts"
import type { KnowledgeTopic, SlashCommandItem } from "./SlashCommandItem.ts"
import { toRegistrySkill } from "./toRegistrySkill.ts"

export interface SlashCommandItems {
  readonly items: readonly SlashCommandItem[]
  /** Nothing is there yet, and something will be. */
  readonly isLoading: boolean
  readonly haveSkillsFailed: boolean
  readonly isRetryingSkills: boolean
  readonly retrySkills: () => void
  /** How far each list of the service is. */
  readonly reads: Readonly<Record<ReadSource, SourceRead>>
}

type ReadSource = "skill" | "plugin" | "connector" | "agent" | "knowledge" | "library"

/**
 * The few fields of a query result that are needed to show how a list is doing and to ask for it
 * again. The results below fit it as they are.
 */
export interface SourceRead {
  readonly isLoading: boolean
  readonly isError: boolean
  readonly refetch: () => Promise<unknown>
}

/** Everything that the menu can offer, read when it is wanted for the first time. */
export function useSlashCommandItems({
  access,
  tools,
  isWanted
}: {
  readonly access: SlashCommandSourceAccess
  readonly tools: ToolsSetting
  readonly isWanted: boolean
}): SlashCommandItems {
  // Both conditions must hold before a request goes out. A list that was read counts as fresh for
  // 60 seconds, so opening the menu again within that time does not ask anew.
  const enable = (source: SlashCommandSource) => ({
    enabled: isWanted && !isSettingSuppressed({ access: access[source] }),
    staleTime: 60_000
  })
  const { skills, plugins, integrations, agent, knowledgeBase, library } = procedureUtils
  const skillsRead = useQuery(skills.list.queryOptions(undefined, enable("skill")), queryClient)
  const pluginsRead = useQuery(plugins.list.queryOptions(undefined, enable("plugin")), queryClient)
  const connectorsRead = useQuery(
    integrations.connectorIntegrations.queryOptions(undefined, enable("connector")),
    queryClient
  )
  const agentsRead = useQuery(agent.list.queryOptions(undefined, enable("agent")), queryClient)
  const topicsRead = useQuery(
    knowledgeBase.listReaderEntries.queryOptions(undefined, enable("knowledge")),
    queryClient
  )
  const librariesRead = useQuery(
    library.all.queryOptions(undefined, enable("library")),
    queryClient
  )
  const getToolLabel = useGetToolLabels()
  // Tools are not fetched; they are the keys of the composer's settings. Access to tools as a
  // whole is checked first, then that of each tool, and a tool without a value counts as "hidden".
  const offeredTools = isSettingSuppressed({ access: access.tool })
    ? []
    : Object.keys(tools.details).filter(
        (tool) => !isSettingSuppressed({ access: tools.details[tool] ?? "hidden" })
      )
  // The order here is the order of the items: skills first, libraries last, with the tools added
  // behind them on return. A list without data adds no rows. The memo depends on the data and not
  // on the query results, which also change when a fetch merely starts or ends.
  const items = useMemo(
    () => [
      ...normalizeSkillSearchItems(skillsRead.data?.data.flatMap(toRegistrySkill) ?? []),
      ...normalizePluginSearchItems(pluginsRead.data?.plugins ?? []),
      ...normalizeConnectorSearchItems(connectorsRead.data ?? []),
      ...normalizeAgentSearchItems(agentsRead.data ?? []),
      ...normalizeKnowledgeTopicSearchItems(topicsRead.data?.entries.flatMap(toTopic) ?? []),
      ...normalizeLibrarySearchItems(librariesRead.data?.data ?? [])
    ],
    [
      skillsRead.data,
      pluginsRead.data,
      connectorsRead.data,
      agentsRead.data,
      topicsRead.data,
      librariesRead.data
    ]
  )
  const reads = {
    skill: skillsRead,
    plugin: pluginsRead,
    connector: connectorsRead,
    agent: agentsRead,
    knowledge: topicsRead,
    library: librariesRead
  }
  // The combined isLoading stays true as long as one of the six lists is in its first fetch, even
  // when others have already brought rows.
  return {
    reads,
    items: [...items, ...normalizeToolSearchItems(offeredTools, getToolLabel)],
    isLoading: Object.values(reads).some((read) => read.isLoading),
    haveSkillsFailed: skillsRead.isError,
    isRetryingSkills: skillsRead.isError && skillsRead.isFetching,
    // A refetch asks at once, however fresh the data is. The promise is dropped because the
    // outcome shows in the query's own state.
    retrySkills: () => void skillsRead.refetch()
  }
}

interface KnowledgeEntry {
  readonly type: string
  readonly label: string
  readonly path: readonly string[]
  readonly description: string | null
}

/** The folders right below the root are the topics. */
const toTopic = ({ type, label, path, description }: KnowledgeEntry): KnowledgeTopic[] => {
  // ["dairy"] leaves no rest and gives one topic named "dairy". ["dairy", "prices"] has a rest and
  // gives none, and neither does an empty path, where slug is undefined.
  const [slug, ...rest] = path
  if (type !== "page" || slug === undefined || rest.length > 0) return []
  const { path: target } = getKnowledgeTopicTarget(slug)
  // A null or empty description leaves the key out altogether.
  return [{ target, label, name: slug, ...(description && { description }) }]
}
