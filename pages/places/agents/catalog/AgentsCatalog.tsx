/*
 * Draws the agents it is given as a sorted list, or an empty state when there are none. Each agent
 * becomes one of two rows: one that reports a click through onSelect, or one that only explains in
 * a tooltip why it cannot be chosen. Both put the same summary inside. Nothing is fetched or kept
 * here, so loading and navigation belong to whoever renders it.
 */
import {
  IconBot,
  PageLayout,
  SivoBadge,
  SivoEmptyStateCard,
  SivoListGroup,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { CatalogAgent } from "./CatalogAgent.ts"
import { sortAgents } from "./sortAgents.ts"

export interface AgentsCatalogProps {
  /**
   * May come in any order, since sortAgents gives a sorted copy. The names serve as React keys and
   * so must differ.
   */
  readonly agents: readonly CatalogAgent[]
  /**
   * Called for inactive agents too, as only requires_input keeps a row from being chosen.
   */
  readonly onSelect: (agent: CatalogAgent) => void
}

/** The agents that a code session can run under. */
export function AgentsCatalog({ agents, onSelect }: AgentsCatalogProps) {
  const t = useTranslations("AgentsCatalog")
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconBot}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        {agents.length === 0 ? (
          <SivoEmptyStateCard icon={IconBot} title={t("empty")} />
        ) : (
          <SivoListGroup role="group" aria-label={t("title")}>
            {sortAgents(agents).map((agent) =>
              agent.requires_input ? (
                <WaitingAgentRow key={agent.agent_name} agent={agent} />
              ) : (
                <SivoListItem key={agent.agent_name} onClick={() => onSelect(agent)}>
                  <Summary agent={agent} />
                </SivoListItem>
              )
            )}
          </SivoListGroup>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

interface RowProps {
  readonly agent: CatalogAgent
}

/** Cannot be chosen. It takes the focus all the same, so that everybody learns why. */
function WaitingAgentRow({ agent }: RowProps) {
  // The row gets no onClick, so Enter on it leads nowhere. The explicit role and tabIndex keep it
  // reachable by Tab, and the focus opens the tooltip.
  const t = useTranslations("AgentsCatalog")
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <SivoListItem isDisabled role="link" tabIndex={0}>
          <Summary agent={agent} />
        </SivoListItem>
      </SivoTooltipTrigger>
      <SivoTooltipContent>{t("requires_input_tooltip")}</SivoTooltipContent>
    </SivoTooltip>
  )
}

/**
 * Inside of both kinds of row. A description that is null, missing or empty draws no second line,
 * and the badge appears just for inactive agents.
 */
function Summary({ agent: { agent_name: name, is_active: isActive, description } }: RowProps) {
  const t = useTranslations("AgentsCatalog")
  return (
    <>
      <SivoListItemLeading isFramed>
        <IconBot aria-hidden size={18} />
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{name}</SivoListItemLabel>
        {description && (
          <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
        )}
      </SivoListItemContent>
      {!isActive && (
        <SivoListItemTrailing>
          <SivoBadge>{t("inactive")}</SivoBadge>
        </SivoListItemTrailing>
      )}
    </>
  )
}
