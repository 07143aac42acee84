/*
 * Lays out the form of an agent, from picture and name down to sharing. It keeps no values itself:
 * fields show what the draft's state holds and send each edit to the draft, which gives a new
 * state back through the parent. The agent record decides by its role what can be changed, and is
 * what the sharing card works on. Leaving the name or the description, and any change of
 * knowledge, also asks the draft to flush at once.
 */
import type { Ref } from "react"
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import {
  MAX_AGENT_DESCRIPTION_LENGTH,
  MAX_AGENT_NAME_LENGTH,
  type AgentContent
} from "#shared/records/agents/AgentContent.ts"
import type { AgentWithMembers } from "#shared/service/agent.ts"
import {
  IconTrash,
  PageLayout,
  SivoAlert,
  SivoButton,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PathStep } from "../../../service/routes/index.ts"
import { AGENTS_PATH } from "../agentPaths.ts"
import { AgentAvatarEditor } from "../avatar/AgentAvatarEditor.tsx"
import { AgentSharingCard } from "../sharing/AgentSharingCard.tsx"
import { AgentTile } from "./AgentTile.tsx"
import { BuilderSection } from "./BuilderSection.tsx"
import { AgentInstructionsField } from "./chat/lateAgentBuilderParts.ts"
import type { AgentDraft, AgentDraftState } from "./draft/AgentDraft.ts"
import { KnowledgeSection } from "./knowledge/KnowledgeSection.tsx"
import { SaveIndicator } from "./SaveIndicator.tsx"
import { ToneSection } from "./tone/ToneSection.tsx"
import { useAskToDeleteAgent } from "./useAskToDeleteAgent.ts"

export interface AgentBuilderConfiguratorProps {
  /**
   * Read for the role and for sharing only; the values in the fields come from the state, which
   * can be ahead of this record.
   */
  readonly agent: AgentWithMembers
  readonly draft: AgentDraft
  readonly state: AgentDraftState
  /** The conversation beside the form knows less or more from now on. */
  readonly onKnowledgeChange: () => void
  readonly onTry: () => void
  /**
   * The button is hidden by a class where its container is at least 960px wide, but stays mounted,
   * so this ref stays filled there.
   */
  readonly tryButton?: Ref<HTMLElement>
}

/** The form of an agent. Whatever is changed in it is saved by itself. */
export function AgentBuilderConfigurator({
  agent,
  draft,
  state,
  onKnowledgeChange,
  onTry,
  tryButton
}: AgentBuilderConfiguratorProps) {
  const t = useTranslations("agent_page")
  // Viewers see the same values as plain text or disabled fields. Editors can change them and see
  // the sharing card, and only an owner gets the delete button.
  const canEdit = agent.role !== "viewer"
  // The instructions field gets instructionsTaken as its takenCount. Its edits come back as a
  // function to read them with, which is why they go to changeInstructions and not through change
  // like the other values.
  const { values, instructionsTaken, status, error } = state
  // Knowledge is picked and not typed, so there is no blur to wait for. The change has to come
  // before the flush, or the flush would go without it. The flush is not awaited:
  // onKnowledgeChange runs while the save may still be on its way.
  const saveKnowledge = (change: Partial<AgentContent>): void => {
    draft.change(change)
    void draft.flush()
    onKnowledgeChange()
  }
  // An emptied description is stored as null and shown as an empty string again. The refusal
  // appears just for errors that are not retryable, and its button flushes the draft once more;
  // retryable ones show in the indicator at the top alone.
  return (
    <PageLayout variant="compact" className="h-full min-w-0">
      <PageLayout.TopBar>
        <PathStep href={AGENTS_PATH} label={t("back")} />
        <SivoTypographySpan weight="medium" truncate aria-hidden>
          {values.name}
        </SivoTypographySpan>
        <SaveIndicator status={status} error={error} />
      </PageLayout.TopBar>
      <PageLayout.Content className="flex flex-col gap-8 pt-4">
        <header className="flex flex-col gap-1.5">
          <div className="mb-1.5 flex items-center gap-2">
            {canEdit ? (
              <AgentAvatarEditor
                avatar={values.avatar}
                onAvatarChange={(avatar) => draft.change({ avatar })}
              />
            ) : (
              <AgentTile avatar={values.avatar} size={48} />
            )}
            <div className="ms-auto flex items-center gap-2">
              <SivoButton
                ref={tryButton}
                variant="secondary"
                onClick={onTry}
                className="@min-[960px]/agent:hidden"
              >
                {t("trial.open")}
              </SivoButton>
              {agent.role === "owner" && <DeleteButton draft={draft} />}
            </div>
          </div>
          {canEdit ? (
            <>
              <PageLayout.Header.Title
                editable
                label={t("form.name")}
                placeholder={t("form.name_placeholder")}
                maxLength={MAX_AGENT_NAME_LENGTH}
                value={values.name}
                onValueChange={(name) => draft.change({ name })}
                onBlur={() => void draft.flush()}
              />
              <PageLayout.Header.Description
                editable
                label={t("form.description")}
                placeholder={t("form.description_placeholder")}
                maxLength={MAX_AGENT_DESCRIPTION_LENGTH}
                value={values.description ?? ""}
                onValueChange={(description) => draft.change({ description: description || null })}
                onBlur={() => void draft.flush()}
              />
            </>
          ) : (
            <>
              <PageLayout.Header.Title className="wrap-anywhere">
                {values.name || t("unnamed")}
              </PageLayout.Header.Title>
              <PageLayout.Header.Description>
                {values.description ?? ""}
              </PageLayout.Header.Description>
            </>
          )}
        </header>
        {!canEdit && <SivoAlert title={t("read_only")} />}
        {error !== null && !isRetryableError(error) && (
          <SivoAlert status="danger" title={t("refused.title")}>
            {t("refused.description")}
            <SivoAlert.PrimaryAction onClick={() => void draft.flush()}>
              {t("refused.try_again")}
            </SivoAlert.PrimaryAction>
          </SivoAlert>
        )}
        <BuilderSection title={t("form.instructions")}>
          <div className="-mx-6 rounded-dialog bg-card ring-1 ring-control focus-within:ring-focus">
            <AgentInstructionsField
              label={t("form.instructions")}
              placeholder={t("form.rich_system_prompt_placeholder")}
              isDisabled={!canEdit}
              instructions={values.richSystemPrompt}
              takenCount={instructionsTaken}
              onChange={(read) => draft.changeInstructions(read)}
            />
          </div>
        </BuilderSection>
        <ToneSection
          tone={values.tone}
          isDisabled={!canEdit}
          onChange={(tone) => draft.change({ tone })}
        />
        <KnowledgeSection knowledge={values} isDisabled={!canEdit} onChange={saveKnowledge} />
        {canEdit && <AgentSharingCard agent={agent} />}
      </PageLayout.Content>
    </PageLayout>
  )
}

/**
 * A component of its own, because a hook cannot be called under a condition: this way
 * useAskToDeleteAgent runs only where the button is rendered, which is for owners.
 */
function DeleteButton({ draft }: Pick<AgentBuilderConfiguratorProps, "draft">) {
  const t = useTranslations("agent_page")
  // It gets the draft and not just an id, so the deletion can take unsaved edits into account.
  const askToDelete = useAskToDeleteAgent(draft)
  return (
    <SivoButton variant="ghost" icon={IconTrash} onClick={askToDelete}>
      {t("delete")}
    </SivoButton>
  )
}
