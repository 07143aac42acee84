/*
 * Lets the user choose an agent's chat features, integrations and document libraries, one row for
 * each kind. Three queries bring what there is to choose from, while `knowledge` holds the ids
 * that the agent has. A row hands back its whole selection, and the section passes it on under
 * that row's field alone. Libraries have a further check before they are passed on, and their row
 * is missing where the document library is switched off.
 */
import { useQuery } from "@tanstack/react-query"
import type { AgentContent } from "#shared/service/agent.ts"
import { SivoSetting } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useAppSetting } from "../../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { enabledChatFeaturesRead } from "../../../../talk/chat-data/index.ts"
import { useGetChatToolLabel } from "../../../../talk/composer/index.ts"
import { BuilderSection } from "../BuilderSection.tsx"
import { ChoiceRow } from "./ChoiceRow.tsx"
import { shouldSyncAgentLibraries } from "./shouldSyncAgentLibraries.ts"

type Knowledge = Pick<AgentContent, "features" | "integrations" | "libraries">

export interface KnowledgeSectionProps {
  readonly knowledge: Knowledge
  readonly isDisabled: boolean
  /**
   * Gets just the field that changed. The receiver has to merge it, or the other two would be
   * lost.
   */
  readonly onChange: (change: Partial<Knowledge>) => void
}

/** What the agent can do and may use. */
export function KnowledgeSection({ knowledge, isDisabled, onChange }: KnowledgeSectionProps) {
  const t = useTranslations("agent_page.knowledge")
  const getToolLabel = useGetChatToolLabel()
  const { integrations, library } = procedureUtils
  const isDocumentLibraryEnabled = useAppSetting("documentLibraryEnabled").value
  // The client is handed over explicitly, so these queries share the cache that `loadAgentPage`
  // fills with the same read.
  const features = useQuery(enabledChatFeaturesRead(procedureUtils), queryClient)
  // For a minute an answer counts as fresh: coming back to the page within that time does not ask
  // again.
  const connectors = useQuery(
    integrations.connectorIntegrations.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  // With the setting off nothing is fetched by itself, but an earlier answer may still be in the
  // cache. Loaded data therefore says nothing about the setting, and `chooseLibraries` checks
  // both.
  const libraries = useQuery(
    library.all.queryOptions(undefined, { staleTime: 60_000, enabled: isDocumentLibraryEnabled }),
    queryClient
  )
  // Drops a selection that was made before the libraries had loaded, or that equals what the agent
  // has. With ["a"] in the agent, ["a", "b"] goes on to `onChange` and ["a"] does not.
  const chooseLibraries = (selection: string[]): void => {
    const state = { isDocumentLibraryEnabled, areLibrariesLoaded: libraries.data !== undefined }
    if (shouldSyncAgentLibraries({ ...state, selection, libraries: knowledge.libraries })) {
      onChange({ libraries: selection })
    }
  }
  return (
    <BuilderSection title={t("title")}>
      <SivoSetting>
        <ChoiceRow
          title={t("features")}
          description={t("features_description")}
          choices={features.data?.map((id) => ({ id, name: getToolLabel(id) }))}
          hasFailed={features.isError}
          onRetry={() => void features.refetch()}
          value={knowledge.features}
          isDisabled={isDisabled}
          onChange={(chosen) => onChange({ features: chosen })}
        />
        <ChoiceRow
          title={t("integrations")}
          description={t("integrations_description")}
          choices={connectors.data?.map(({ id, displayName }) => ({ id, name: displayName }))}
          hasFailed={connectors.isError}
          onRetry={() => void connectors.refetch()}
          value={knowledge.integrations}
          isDisabled={isDisabled}
          onChange={(chosen) => onChange({ integrations: chosen })}
        />
        {isDocumentLibraryEnabled && (
          <ChoiceRow
            title={t("libraries")}
            description={t("libraries_description")}
            choices={libraries.data?.data}
            hasFailed={libraries.isError}
            onRetry={() => void libraries.refetch()}
            value={knowledge.libraries}
            isDisabled={isDisabled}
            onChange={chooseLibraries}
          />
        )}
      </SivoSetting>
    </BuilderSection>
  )
}
