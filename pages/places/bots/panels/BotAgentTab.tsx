import { useMemo, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { cn, ListPages } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { codeThreadOf, subAgentRowOf, useNow, type SubAgentRow } from "../../../bots/faces/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { SourceItem } from "../profile/SourceItem.tsx"
import { threadNamesOf, toSourceRows } from "../profile/sources.ts"
import type { BotPanelTarget } from "./panelTargets.ts"
import { Section } from "./Section.tsx"
import { PullRequestEnd, ThreadGlyph } from "./threadMarks.tsx"

interface EndedThread extends Pick<SubAgentRow, "id" | "title" | "code" | "updatedAt"> {
  readonly outcome: "done" | "archived"
}

export interface AgentOverview {
  /** Still at work, or waiting for somebody. */
  readonly threads: readonly SubAgentRow[]
  readonly archived: readonly EndedThread[]
}

const endedKinds: ReadonlySet<SubAgentRow["status"]["kind"]> = new Set([
  "done",
  "archived",
  "stopped",
  "declined"
])

const isCard = ({ status }: SubAgentRow): boolean => !endedKinds.has(status.kind)

/** What a bot has handed out: what is going on, and what is over, the newest first. */
export function toAgentOverview(
  state: Pick<BotStateView, "threads">,
  subAgents: readonly SubAgentRow[]
): AgentOverview {
  const archivedIds = new Set(
    state.threads.flatMap(({ id, status }) => (status === "archived" ? id : []))
  )
  const present = subAgents.filter(({ id }) => !archivedIds.has(id))
  const done = present
    .filter((row) => !isCard(row))
    .map(({ id, title, code, updatedAt }): EndedThread => ({
      id,
      title,
      code,
      updatedAt,
      outcome: "done"
    }))
  const archived = state.threads
    .filter(({ id }) => archivedIds.has(id))
    .map((thread): EndedThread => {
      const { id, title, updatedAt } = thread
      return { id, title, updatedAt, code: codeThreadOf(thread), outcome: "archived" }
    })
  return {
    threads: present.filter(isCard),
    archived: [...done, ...archived].toSorted((one, other) => other.updatedAt - one.updatedAt)
  }
}

interface BotAgentTabProps {
  /** Its browser and terminal. */
  readonly screens: ReactNode
  readonly onOpen: (target: BotPanelTarget) => void
}

/** What a bot does at this moment, and what has come of it. */
export function BotAgentTab({ screens, onOpen }: BotAgentTabProps) {
  const t = useTranslations("Bots.panels")
  const { state, shownThreadId } = useBotPageHost()
  const now = useNow()
  const dates = useDatesCopy()
  const { threads, archived } = useMemo(
    () => toAgentOverview(state, subAgentRowOf(state, now)),
    [state, now]
  )
  const sources = useMemo(() => toSourceRows(state.sources ?? [], threadNamesOf(state)), [state])
  const open = (threadId: string) => () => onOpen({ kind: "thread", threadId })
  return (
    <PanelTabFrame>
      <div className="mx-auto grid max-w-measure gap-6 p-4">
        {screens}
        <section aria-label={t("working")} className="grid gap-2">
          <h2 className="text-ui-xs font-medium text-subtle">{t("working")}</h2>
          {threads.length === 0 && <p className="text-ui-sm text-muted">{t("no_threads")}</p>}
          {threads.map(({ id, title, status, detail, code }) => (
            <button
              key={id}
              type="button"
              aria-current={id === shownThreadId || undefined}
              onClick={open(id)}
              className="grid gap-0.5 rounded-card-md border border-default p-3 text-start text-ui-sm hover:bg-state-hover aria-current:bg-state-pressed"
            >
              <span className="flex min-w-0 items-center gap-2">
                <ThreadGlyph status={status.kind} />
                <bdi className="min-w-0 flex-1 truncate font-medium">{title}</bdi>
                <PullRequestEnd code={code} />
              </span>
              {detail && <span className="truncate ps-6 text-ui-xs text-subtle">{detail}</span>}
            </button>
          ))}
        </section>
        {archived.length > 0 && (
          <Section title={t("finished")} count={archived.length}>
            {archived.map(({ id, title, outcome, code, updatedAt }) => (
              <button
                key={id}
                type="button"
                onClick={open(id)}
                className={cn(
                  "flex h-8 w-full min-w-0 items-center gap-2 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover",
                  outcome === "archived" && "text-muted"
                )}
              >
                <bdi className="min-w-0 flex-1 truncate">{title}</bdi>
                <PullRequestEnd code={code} />
                <span className="shrink-0 text-ui-xs text-subtle">
                  {t(outcome)} · {formatAge(updatedAt, now, dates)}
                </span>
              </button>
            ))}
          </Section>
        )}
        {sources.length > 0 && (
          <Section title={t("sources")} count={sources.length}>
            <ListPages items={sources} getKey={({ key }) => key}>
              {(source) => (
                <SourceItem source={source} onOpenThread={(threadId) => open(threadId)()} />
              )}
            </ListPages>
          </Section>
        )}
      </div>
    </PanelTabFrame>
  )
}
