import { useQuery } from "@tanstack/react-query"
import type { ReactNode } from "react"
import type { Agent, AgentAvatar as AgentAvatarData } from "#shared/service/agent.ts"
import {
  AgentAvatar,
  AgentAvatarContainer,
  IconBotPlus
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AGENTS_PATH } from "../../../places/agents/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { HighlightedSearchResultTitle } from "../chats/HighlightedTexts.tsx"
import { displayedEntityRows, type EntityDisplay } from "../rows/displayedEntityRows.ts"
import {
  CmdkEntityGroup,
  CmdkEntityIcon,
  CmdkEntityRow,
  CmdkSeeAllItem
} from "../rows/EntityRows.tsx"
import { entityResultValue } from "../rows/entityValues.ts"
import { rankEntitiesByTitle, type RankedEntities } from "../rows/rankEntitiesByTitle.ts"

const staleTimeMs = 60_000

function useAgents(): readonly Agent[] {
  const { data = [] } = useQuery(
    procedureUtils.agent.list.queryOptions(undefined, { staleTime: staleTimeMs }),
    queryClient
  )
  return data
}

/** The agent whose row has this value, if the user may change it. */
export const useEditableAgent = (selectedRow: string): Agent | undefined =>
  useAgents().find(
    ({ id, role }) => role !== "viewer" && entityResultValue("agents", id) === selectedRow
  )

interface FoundAgent {
  readonly id: string
  readonly title: string
  readonly icon: ReactNode
  readonly onSelect: () => void
}

export interface AgentActions {
  readonly onChoose: (agentId: string) => void
  readonly onOpen: (href: string) => void
}

/** The agents that a search finds by name, and their page. Without a search, all of them. */
export function useFoundAgents(
  search: string,
  { onChoose, onOpen }: AgentActions
): RankedEntities<FoundAgent> {
  const t = useTranslations()
  const agents = useAgents().map(({ id, name, avatar }) => ({
    id,
    title: name || t("Agents.unnamed"),
    icon: <CmdkAgentIcon avatar={avatar} />,
    onSelect: () => onChoose(id)
  }))
  const index = {
    id: "index",
    title: t("Agents.title"),
    icon: <CmdkAgentsIndexIcon />,
    onSelect: () => onOpen(AGENTS_PATH)
  }
  const all = [index, ...agents]
  return search.trim()
    ? rankEntitiesByTitle(all, search, ({ title }) => ({ title }))
    : { items: all, isScattered: false }
}

export function AllAgents({ search, ...actions }: AgentActions & { readonly search: string }) {
  const { items } = useFoundAgents(search, actions)
  return <FoundAgents search={search} found={items} display={{ type: "all" }} />
}

export interface FoundAgentsProps {
  readonly search: string
  readonly found: readonly FoundAgent[]
  readonly display: EntityDisplay
  readonly onSeeAll?: () => void
}

/** So many agents are drawn at most: a list of thousands would hold up each letter. */
const maxAgents = 50

export function FoundAgents({ search, found, display, onSeeAll }: FoundAgentsProps) {
  const t = useTranslations()
  const { rows, hasMore } = displayedEntityRows(found, display)
  if (rows.length === 0) return null
  return (
    <CmdkEntityGroup heading={t("Agents.title")}>
      {rows.slice(0, maxAgents).map(({ id, title, ...row }) => (
        <CmdkEntityRow
          key={id}
          source="agents"
          id={id}
          title={<HighlightedSearchResultTitle search={search.trim()} title={title} />}
          {...row}
        />
      ))}
      {hasMore && onSeeAll && (
        <CmdkSeeAllItem
          source="agents"
          label={t("General.command_k.see_all_agents")}
          onSelect={onSeeAll}
        />
      )}
    </CmdkEntityGroup>
  )
}

const CmdkAgentIcon = ({ avatar }: { readonly avatar: AgentAvatarData | undefined }) => (
  <CmdkEntityIcon>
    {avatar ? (
      <AgentAvatarContainer avatar={avatar} className="size-full rounded-sm">
        <AgentAvatar size={32} className="size-full" />
      </AgentAvatarContainer>
    ) : (
      <IconBotPlus aria-hidden size={16} />
    )}
  </CmdkEntityIcon>
)

/** Stands for all agents, and for making one. */
const CmdkAgentsIndexIcon = () => (
  <CmdkEntityIcon>
    <IconBotPlus aria-hidden size={16} />
  </CmdkEntityIcon>
)
