/*
 * Lists agents in the palette and opens a chat with the chosen one. The page of agents and their
 * part in the joint search both take their rows from one hook, and differ only in the component
 * that draws them. The footer's action reads the same cached query and finds its agent again by
 * comparing row values, so no agent object is passed between them.
 */
import { useQuery } from "@tanstack/react-query"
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
import type { PaletteSource, RowActionProps, SearchProps, SourceProps } from "../PaletteSource.ts"
import { CmdkHint } from "../rows/CmdkFooter.tsx"
import { CmdkEntityIcon } from "../rows/EntityRows.tsx"
import { entityResultValue } from "../rows/entityValues.ts"
import { TitledPage, TitledSearch, type TitledEntities } from "../rows/TitledEntities.tsx"

/**
 * For a minute a loaded list counts as fresh, so rows and footer can mount again and again without
 * asking the service each time.
 */
const staleTimeMs = 60_000

function useAgents(): readonly Agent[] {
  // The list is empty while it loads and when it failed without earlier data. That empty array is
  // a new one at each render, so it is no good as a dependency of an effect.
  const { data = [] } = useQuery(
    procedureUtils.agent.list.queryOptions(undefined, { staleTime: staleTimeMs }),
    queryClient
  )
  return data
}

/** All agents, after their page. */
function useAgentEntities({ productType, onOpen }: SourceProps): TitledEntities {
  const t = useTranslations("Agents")
  // An agent whose name is the empty string gets the text for unnamed ones, too, which "??" would
  // not do.
  const agents = useAgents().map(({ id, name, avatar }) => ({
    id,
    title: name || t("unnamed"),
    icon: <CmdkAgentIcon avatar={avatar} />,
    onSelect: () => onOpen(getProductChatRouteWithSearchParams(productType, { agent: id }))
  }))
  const index = {
    id: "index",
    title: t("title"),
    icon: <CmdkAgentsIndexIcon />,
    onSelect: () => onOpen(AGENTS_PATH)
  }
  // The row for all agents doesn't wait for the query, so there is something to choose before any
  // agent is known.
  return { source: "agents", heading: t("title"), entities: [index, ...agents] }
}

const AllAgents = (props: SourceProps) => (
  <TitledPage {...useAgentEntities(props)} search={props.search} />
)

const AgentSearch = ({ children, ...props }: SearchProps) => (
  <TitledSearch {...useAgentEntities(props)} search={props.search}>
    {children}
  </TitledSearch>
)

/** Leads to the chosen agent's own page, if the user may change it. */
function EditAgent({ selected, onOpen }: RowActionProps) {
  const t = useTranslations("General.command_k.hints")
  // Nothing is found for an agent that the user may only view, nor for the row of all agents,
  // whose id "index" belongs to no agent in the list. The hint and the key then both go.
  const agent = useAgents().find(
    ({ id, role }) => role !== "viewer" && entityResultValue("agents", id) === selected
  )
  const keys = useSivoKeybindingLabel(paletteCommands.editSelectedItem).primary
  // As a hook it must run at each render, so the key is switched by "enabled" and not by a
  // condition around the call.
  useSivoHandleKeybinding({
    keybinding: paletteCommands.editSelectedItem,
    enabled: agent !== undefined,
    handler: () => agent && onOpen(getAgentPath(agent.id))
  })
  // Without a label for the keys there is no hint, but the handler above depends on the agent
  // alone.
  return agent && keys && <CmdkHint>{t("edit", { keys })}</CmdkHint>
}

/**
 * The name must stay the same as the source in the entities and in the row values compared by the
 * action; otherwise the action finds no agent.
 */
export const agentSource = {
  name: "agents",
  prefix: "*",
  Page: AllAgents,
  Search: AgentSearch,
  RowAction: EditAgent
} as const satisfies PaletteSource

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
