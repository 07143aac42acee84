/*
 * Loads one agent by the id in the route and shows its form and a trial conversation, both fed
 * from one draft. Edits go into the draft, the trial gets the draft's current values, and
 * `draft.flush` is handed to the trial to run before a question. Below 960 pixels of container
 * width only one of the two is visible, as `isTrialOpen` chooses, but both stay mounted.
 */
import { useQuery } from "@tanstack/react-query"
import { useRef, useState } from "react"
import { flushSync } from "react-dom"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import type { AgentWithMembers } from "#shared/service/agent.ts"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  RouteErrorScreen,
  SurfacePending,
  throwIfRouteReadRefused
} from "../../../service/routes/index.ts"
import { agentRead } from "../reads.ts"
import { AgentBuilderConfigurator } from "./AgentBuilderConfigurator.tsx"
import { AgentTrial } from "./AgentTrial.tsx"
import { useAgentDraft } from "./draft/useAgentDraft.ts"

/** Where an agent is built, beside a conversation that tries it out. */
export function AgentBuilderRoute() {
  const agentId = useRequiredRouteStringParam("agentId")
  const read = agentRead(procedureUtils, agentId)
  const { data: agent, isError, isFetching, refetch } = useQuery(read, queryClient)
  // Data is checked before the error, so a failed refetch doesn't take away a page that is in use.
  // The key remounts the page for another agent, so no state is carried from one to the next.
  if (agent) return <AgentBuilderPage key={agentId} agent={agent} />
  if (!isError) return <SurfacePending />
  // Reached only with an error and no data. It has to come before the retry screen, because it may
  // throw instead of returning.
  throwIfRouteReadRefused(queryClient, read.queryKey)
  return <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
}

export function AgentBuilderPage({ agent }: { readonly agent: AgentWithMembers }) {
  const t = useTranslations("agent_page.trial")
  const { draft, state } = useAgentDraft(agent)
  useSivoHandleKeybinding({
    keybinding: appCommands.saveAgent,
    enabled: agent.role !== "viewer",
    handler: () => void draft.flush()
  })
  const [round, setRound] = useState(0)
  /** Where there is no room beside the form. */
  const [isTrialOpen, setIsTrialOpen] = useState(false)
  const [focusCount, setFocusCount] = useState(0)
  const tryButton = useRef<HTMLElement>(null)
  const restartTrial = (): void => setRound((last) => last + 1)
  // A count and not a flag: a second request in a row still changes the value, say from 1 to 2.
  const focusTrial = (): void => setFocusCount((last) => last + 1)
  const openTrial = (): void => {
    setIsTrialOpen(true)
    focusTrial()
  }
  const closeTrial = (): void => {
    // In a narrow container the form has `display: none` while the trial is open, and nothing
    // inside it can take focus. The synchronous render shows it again before the next line runs.
    flushSync(() => setIsTrialOpen(false))
    tryButton.current?.focus()
  }
  return (
    <div className="@container/agent flex min-h-0 flex-1">
      <div
        className={cn("min-w-0 flex-1 @min-[960px]/agent:block", isTrialOpen ? "hidden" : "block")}
      >
        <AgentBuilderConfigurator
          agent={agent}
          draft={draft}
          state={state}
          onKnowledgeChange={restartTrial}
          onTry={openTrial}
          tryButton={tryButton}
        />
      </div>
      <aside
        aria-label={t("title")}
        className={cn(
          "min-h-0 w-full flex-col border-default @min-[960px]/agent:flex @min-[960px]/agent:w-119 @min-[960px]/agent:border-s",
          isTrialOpen ? "flex" : "hidden"
        )}
      >
        <AgentTrial
          agentId={agent.id}
          agent={state.values}
          round={round}
          focusCount={focusCount}
          isBehind={state.error !== null}
          onRestart={() => {
            // Unlike a restart after a knowledge change, this one also moves the focus, which
            // would otherwise leave the form in mid-edit.
            restartTrial()
            focusTrial()
          }}
          onClose={closeTrial}
          onBeforeQuestion={draft.flush}
        />
      </aside>
    </div>
  )
}
