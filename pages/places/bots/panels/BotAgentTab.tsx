/*
 * Draws the overview of a bot in one column: its screens, the threads it has handed over, those
 * that are finished, and its sources. Everything but the screens is worked out here from the state
 * of the page's host and the current time. A click on a thread goes out through `onOpen` as a
 * target, and the tab itself opens nothing. The section of handed-over threads stays when it is
 * empty and says so, while the other two are left out.
 */
import { useMemo } from "react"
import { cn, ListPages } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { subAgentRowOf, useNow } from "../../../bots/faces/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { formatAge, useDatesCopy } from "../../../parts/schedules/index.ts"
import { BotScreens } from "../browser/BotScreens.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { SourceItem } from "../profile/SourceItem.tsx"
import { toSourceRows, useSourceRowsContext } from "../profile/sources.ts"
import { toAgentOverview } from "./agentOverview.ts"
import { PanelColumn } from "./PanelColumn.tsx"
import type { BotPanelTarget } from "./panelTargets.ts"
import { Section } from "./Section.tsx"
import { TabOnceReady } from "./TabOnceReady.tsx"
import { PullRequestEnd, ThreadGlyph } from "./threadMarks.tsx"

interface BotAgentTabProps {
  /**
   * Handed on to the screens alone. The lists are drawn either way.
   */
  readonly isVisible: boolean
  /** The thread that stands beside the bot's own. */
  readonly selectedThreadId: string | null
  /**
   * Called with a target of kind "thread" from all three lists.
   */
  readonly onOpen: (target: BotPanelTarget) => void
}

/** What a bot does at this moment, and what has come of it. */
export const BotAgentTab = (props: BotAgentTabProps) => (
  <TabOnceReady shape="agent">
    <ReadyAgentTab {...props} />
  </TabOnceReady>
)

/**
 * Apart from BotAgentTab so that its hooks, which read the bot's state, run only once TabOnceReady
 * draws its children. Moved up into BotAgentTab, they would run while there may be no state yet.
 * Only handed-over threads are marked as current, finished ones are not.
 */
function ReadyAgentTab({ isVisible, selectedThreadId, onOpen }: BotAgentTabProps) {
  const t = useTranslations("Bots.panels")
  const { state } = useBotPageHost()
  // One time serves both the rows and the ages of finished threads, so the two agree within a
  // render.
  const now = useNow()
  const dates = useDatesCopy()
  // Worked out again when the state changes and also when `now` moves on, since the rows depend on
  // the time.
  const { threads, archived } = useMemo(
    () => toAgentOverview(state, subAgentRowOf(state, now)),
    [state, now]
  )
  const context = useSourceRowsContext(state)
  // The empty list is made inside, and the dependency is `state.sources` itself. Made outside, it
  // would be a new list at each render, and the rows would be worked out each time for a bot
  // without sources.
  const sources = useMemo(
    () => toSourceRows(state.sources ?? [], context),
    [state.sources, context]
  )
  // Gives back a handler and does not open at once. A button takes `open(id)` as its `onClick`,
  // while a source learns the thread only when it is clicked and so calls `open(threadId)()`.
  const open = (threadId: string) => () => onOpen({ kind: "thread", threadId })
  return (
    <PanelTabFrame>
      <PanelColumn>
        <BotScreens isVisible={isVisible} />
        <Section title={t("handed_over")} count={threads.length} emptyLine={t("no_threads")}>
          {threads.map(({ id, title, status, detail, code }) => (
            <button
              key={id}
              type="button"
              aria-current={id === selectedThreadId || undefined}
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
        </Section>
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
      </PanelColumn>
    </PanelTabFrame>
  )
}
