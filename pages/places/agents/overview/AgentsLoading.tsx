/*
 * Draws the header of the agents page with placeholder cards below it. The cards are exported on
 * their own, because the loaded page shows them too, under its own header, while its list is still
 * on the way.
 */
import { IconBot, PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AgentsCardSkeleton } from "../../../parts/landing/index.ts"
import { AgentsCardGrid } from "../AgentsCardGrid.tsx"

/** Stands for the page of all agents. */
export function AgentsLoading() {
  const t = useTranslations("Agents")
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconBot}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
      </PageLayout.Header>
      <PageLayout.Content>
        <AgentsSkeleton />
      </PageLayout.Content>
    </PageLayout>
  )
}

/**
 * Here map calls AgentsCardSkeleton as a plain function, with the number and its index.
 */
export const AgentsSkeleton = () => (
  <AgentsCardGrid aria-busy>{[0, 1, 2].map(AgentsCardSkeleton)}</AgentsCardGrid>
)
