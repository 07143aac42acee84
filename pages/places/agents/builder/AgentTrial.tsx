/*
 * Puts a header with restart and close buttons above a chat with the agent, and gives that chat an
 * introduction made of avatar, name and description. It holds no state: both buttons call back to
 * the parent, which answers a restart with another `round`. Agent id and round together name the
 * conversation, so "own 0" becomes "own 1" and a new one begins.
 */
import type { AgentContent } from "#shared/service/agent.ts"
import {
  IconArrowRotateAnticlockwise,
  IconXmark,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AgentTile } from "./AgentTile.tsx"
import { AgentTrialChat } from "./chat/lateAgentBuilderParts.ts"

export interface AgentTrialProps {
  readonly agentId: string
  readonly agent: AgentContent
  /** Another number begins a new conversation. */
  readonly round: number
  readonly onRestart: () => void
  readonly onClose: () => void
  readonly focusCount: number
  readonly isBehind: boolean
  /**
   * This, `focusCount` and `isBehind` reach the chat through the rest props, so a prop added here
   * is passed on too unless the component takes it out by name.
   */
  readonly onBeforeQuestion: () => Promise<unknown>
}

/** A conversation with the agent as it is now. */
export function AgentTrial({
  agentId,
  agent,
  round,
  onRestart,
  onClose,
  ...chat
}: AgentTrialProps) {
  const t = useTranslations("agent_page")
  // `name` may be empty: the heading then shows the text for an unnamed agent, and the description
  // gets "none" as its `agentName`.
  const { name, avatar, features, integrations, libraries } = agent
  return (
    <>
      <header className="flex h-12 shrink-0 items-center gap-1 ps-6 pe-3 text-ui-sm">
        <h2 className="min-w-0 flex-1 truncate font-medium">{t("trial.title")}</h2>
        <SivoButton variant="ghost" icon={IconArrowRotateAnticlockwise} onClick={onRestart}>
          {t("trial.restart")}
        </SivoButton>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconXmark}
          aria-label={t("trial.close")}
          onClick={onClose}
          className="@min-[960px]/agent:hidden"
        />
      </header>
      <AgentTrialChat
        {...chat}
        name={`${agentId} ${round}`}
        agentId={agentId}
        features={features}
        integrations={integrations}
        libraries={libraries}
      >
        <AgentTile avatar={avatar} size={40} />
        <h3 dir="auto" className="max-w-full text-title-sm text-balance wrap-anywhere">
          {name || t("unnamed")}
        </h3>
        <p className="max-w-80 text-ui-sm text-balance wrap-anywhere text-muted">
          {t("trial.description", { agentName: name || "none" })}
        </p>
      </AgentTrialChat>
    </>
  )
}
