import { useQuery } from "@tanstack/react-query"
import type { ReactNode } from "react"
import { paletteCommands } from "#shared/desktop/keybindings/index.ts"
import type { Agent, AgentAvatar as AgentAvatarData } from "#shared/service/agent.ts"
import {
  AgentAvatar,
  AgentAvatarContainer,
  IconBotPlus
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoHandleKeybinding, useSivoKeybindingLabel } from "../../../base/keybindings/index.ts"
import { AGENTS_PATH, getAgentPath } from "../../../places/agents/index.ts"
import { getProductChatRouteWithSearchParams } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { HighlightedSearchResultTitle } from "../chats/HighlightedTexts.tsx"
import type { PaletteSource, RowActionProps, SearchProps, SourceProps } from "../PaletteSource.ts"
import { CmdkHint } from "../rows/CmdkFooter.tsx"
import { CmdkList } from "../rows/CmdkList.tsx"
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

interface FoundAgent {
  readonly id: string
  readonly title: string
  readonly icon: ReactNode
  readonly onSelect: () => void
}

/** The agents that a search finds by name, and their page. Without a search, all of them. */
function useFoundAgents({ search, productType, onOpen }: SourceProps): RankedEntities<FoundAgent> {
  const t = useTranslations()
  const agents = useAgents().map(({ id, name, avatar }) => ({
    id,
    title: name || t("Agents.unnamed"),
    icon: <CmdkAgentIcon avatar={avatar} />,
    onSelect: () => onOpen(getProductChatRouteWithSearchParams(productType, { agent: id }))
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

function AllAgents(props: SourceProps) {
  const { items } = useFoundAgents(props)
  return (
    <CmdkList search={props.search}>
      <FoundAgents search={props.search} found={items} display={{ type: "all" }} />
    </CmdkList>
  )
}

function AgentSearch({ children, ...props }: SearchProps) {
  const { items, isScattered } = useFoundAgents(props)
  return children({
    isNamed: items.length > 0 && !isScattered,
    draw: ({ takesScattered, onSeeAll }) =>
      (!isScattered || takesScattered) && (
        <FoundAgents
          search={props.search}
          found={items}
          display={{ type: "preview" }}
          onSeeAll={onSeeAll}
        />
      )
  })
}

/** Leads to the chosen agent's own page, if the user may change it. */
function EditAgent({ selected, onOpen }: RowActionProps) {
  const t = useTranslations("General.command_k.hints")
  const agent = useAgents().find(
    ({ id, role }) => role !== "viewer" && entityResultValue("agents", id) === selected
  )
  const keys = useSivoKeybindingLabel(paletteCommands.editSelectedItem).primary
  useSivoHandleKeybinding({
    keybinding: paletteCommands.editSelectedItem,
    enabled: agent !== undefined,
    handler: () => agent && onOpen(getAgentPath(agent.id))
  })
  return agent && keys && <CmdkHint>{t("edit", { keys })}</CmdkHint>
}

export const agentSource = {
  name: "agents",
  prefix: "*",
  Page: AllAgents,
  Search: AgentSearch,
  RowAction: EditAgent
} as const satisfies PaletteSource

interface FoundAgentsProps {
  readonly search: string
  readonly found: readonly FoundAgent[]
  readonly display: EntityDisplay
  readonly onSeeAll?: () => void
}

/** So many agents are drawn at most: a list of thousands would hold up each letter. */
const maxAgents = 50

function FoundAgents({ search, found, display, onSeeAll }: FoundAgentsProps) {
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
