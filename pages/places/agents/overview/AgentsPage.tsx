/*
 * Shows the agents and, below them, the templates for new ones. The two come from separate
 * queries, so one can be drawn without the other. The header button and the templates share one
 * createAgent, and its isCreating disables them together while an agent is being made. Making an
 * agent refreshes the list through the shared query client rather than through props.
 */
import { useQuery } from "@tanstack/react-query"
import type { Agent, AgentTemplate } from "#shared/service/agent.ts"
import {
  IconBot,
  IconPlus,
  LoadFailure,
  PageLayout,
  SivoBadge,
  SivoButton,
  SivoEmptyStateCard,
  SivoTypographyH2
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import { AppLink } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getAgentPath } from "../agentPaths.ts"
import { AgentsCardGrid } from "../AgentsCardGrid.tsx"
import { agentsRead, agentTemplatesRead } from "../reads.ts"
import { AgentCard, agentCardClasses } from "./AgentCard.tsx"
import { AgentsSkeleton } from "./AgentsLoading.tsx"
import { useIsUntouchedAgent } from "./untouchedAgent.ts"
import { useCreateAgent } from "./useCreateAgent.ts"

/** The agents that the user may talk to, and the way to a new one. */
export function AgentsPage() {
  const t = useTranslations("Agents")
  // While the templates load, or when they fail, the list is empty and the whole section is left
  // out.
  const { data: templates = [] } = useQuery(agentTemplatesRead(procedureUtils), queryClient)
  // The header button calls createAgent inside an arrow function, since the click event would
  // otherwise arrive as a template id. The templates hand it over directly, as they pass an id
  // themselves.
  const { createAgent, isCreating } = useCreateAgent()
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconBot}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <SivoButton icon={IconPlus} disabled={isCreating} onClick={() => createAgent()}>
            {t("create")}
          </SivoButton>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-8">
        <Agents />
        {templates.length > 0 && (
          <section aria-label={t("templates")}>
            <SivoTypographyH2 size="lg" weight="semibold" className="mb-3">
              {t("templates")}
            </SivoTypographyH2>
            <Templates templates={templates} isDisabled={isCreating} onChoose={createAgent} />
          </section>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

function Agents() {
  const t = useTranslations("Agents")
  const { data, isError, refetch } = useQuery(agentsRead(procedureUtils), queryClient)
  const isUntouched = useIsUntouchedAgent(useAccountId())
  // Hides the agent that was made empty and never changed. While nothing is loaded, this stays
  // undefined, which the checks below tell apart from an empty list.
  const agents = data?.filter((agent) => !isUntouched(agent))
  if (!agents && !isError) return <AgentsSkeleton />
  // Reached only when there is no list at all. If a refetch fails while an older list is cached,
  // that list stays on the screen.
  if (!agents) {
    return <LoadFailure text={t("load_failed")} onRetry={() => void refetch()} />
  }
  // Counted after the filter: if the only agent is the untouched one, the page says there are
  // none.
  if (agents.length === 0) {
    return (
      <SivoEmptyStateCard icon={IconBot} title={t("empty")} description={t("empty_description")} />
    )
  }
  return (
    <AgentsCardGrid as="ul" aria-label={t("list")}>
      {agents.map((agent) => (
        <li key={agent.id} className="min-w-0">
          <AgentLink agent={agent} />
        </li>
      ))}
    </AgentsCardGrid>
  )
}

/**
 * An empty name gives way to the text for unnamed agents. Any role but owner, such as viewer, gets
 * the badge for shared ones.
 */
function AgentLink({ agent: { id, avatar, name, description, role } }: { readonly agent: Agent }) {
  const t = useTranslations("Agents")
  return (
    <AppLink href={getAgentPath(id)} className={agentCardClasses}>
      <AgentCard
        avatar={avatar}
        name={name || t("unnamed")}
        description={description}
        detail={role !== "owner" && <SivoBadge>{t("shared")}</SivoBadge>}
      />
    </AppLink>
  )
}

interface TemplatesProps {
  readonly templates: readonly AgentTemplate[]
  /**
   * Locks every template, not just the chosen one, so a second cannot be picked while an agent is
   * being made.
   */
  readonly isDisabled: boolean
  readonly onChoose: (templateId: string) => void
}

const Templates = ({ templates, isDisabled, onChoose }: TemplatesProps) => (
  <AgentsCardGrid as="ul">
    {templates.map(({ id, avatar, name, description }) => (
      <li key={id} className="min-w-0">
        <button
          type="button"
          disabled={isDisabled}
          onClick={() => onChoose(id)}
          className={agentCardClasses}
        >
          <AgentCard avatar={avatar} name={name} description={description} />
        </button>
      </li>
    ))}
  </AgentsCardGrid>
)
