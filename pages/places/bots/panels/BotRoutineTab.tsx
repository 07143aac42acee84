/*
 * Shows one routine of a bot: the rule it goes by, when it runs, what it does and the thread it
 * works in, with a button to pause it. The outer components wait for the bot and pass its id and
 * state down as props. The routine is looked up by its key in each render, so changes show at
 * once, and one that has disappeared leaves a short notice in its place.
 */
import { useEffect, useEffectEvent } from "react"
import type { BotState } from "#shared/records/bots/BotState.ts"
import { useLocale, useTimeZone, useTranslations } from "../../../base/i18n/index.ts"
import { useDocuments, type DocumentsView } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import {
  formatMoment,
  routineWhen,
  scheduleText,
  triggerEventText,
  useDatesCopy,
  useRoutinesCopy,
  type Routine,
  type RoutinesCopy
} from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { PanelColumn } from "./PanelColumn.tsx"
import { routineKey, routineTitle, type BotPanelTarget } from "./panelTargets.ts"
import { DoesText, Field, PanelLink, PauseButton, RoutineGlyph } from "./routineViews.tsx"
import { routineWhenWords } from "./routineWhenWords.ts"
import { TabAlert } from "./TabAlert.tsx"
import { TabOnceReady } from "./TabOnceReady.tsx"
import { useRoutines, type BotWithRoutines } from "./useRoutines.ts"

interface BotRoutineTabProps {
  /** Of the routine: its kind and its id. */
  readonly routineKey: string
  readonly onOpen: (target: BotPanelTarget) => void
  /** Hears what the routine is called, also when that changes. */
  readonly onTitle?: (title: string) => void
}

/** One thing that a bot does by itself. */
export const BotRoutineTab = (props: BotRoutineTabProps) => (
  <TabOnceReady shape="detail">
    <RoutineOfThisBot {...props} />
  </TabOnceReady>
)

const RoutineOfThisBot = (props: BotRoutineTabProps) => {
  const { botId, state } = useBotPageHost()
  return <ReadyRoutineTab {...props} botId={botId} state={state} />
}

interface ReadyRoutineTabProps extends BotRoutineTabProps {
  readonly botId: string
  /**
   * Narrowed to the fields that are read here, so a caller needn't have a whole BotState.
   */
  readonly state: BotWithRoutines & Pick<BotState, "threads" | "documentsChange">
}

export function ReadyRoutineTab({
  botId,
  state,
  routineKey: shownKey,
  onOpen,
  onTitle
}: ReadyRoutineTabProps) {
  const t = useTranslations("Bots.panels")
  const locale = useLocale()
  const copy = useRoutinesCopy()
  const dates = useDatesCopy()
  const now = useNow()
  const { routines, pause, failureLine } = useRoutines(botId, state)
  const here = useTimeZone()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  // Undefined when no routine has this key, for instance after it was removed while its tab stayed
  // open. The early return for that has to wait until below the effect, because React needs the
  // same hooks in each render.
  const routine = routines.find((known) => routineKey(known) === shownKey)
  const title = routine && routineTitle(routine)
  // Reads the latest onTitle without making it a dependency, so a caller that passes a new
  // function each time isn't told the same title again and again. A routine that is gone has no
  // title to tell, and the caller keeps the last one it heard.
  const tellTitle = useEffectEvent((name: string) => onTitle?.(name))
  useEffect(() => {
    if (title !== undefined) tellTitle(title)
  }, [title])
  if (!routine) {
    return <p className="m-auto p-6 text-center text-ui-sm text-muted">{t("routine_gone")}</p>
  }
  const { threadId, does } = routine.summary
  // May find nothing. The field then shows plain words instead of a link, as there is no thread to
  // open.
  const thread = state.threads.find(({ id }) => id === threadId)
  const rule =
    routine.kind === "schedule"
      ? scheduleText(routine.summary, here, copy)
      : triggerEventText(routine.summary.source, routine.summary.eventType, copy.event)
  // The exact moment wins over the general wording. A schedule that isn't paused and has a next
  // run shows that moment; a trigger, a paused schedule or one without a next run gets null here
  // and leaves the words to routineWhen.
  const nextRun = nextRunText(routine, now, copy)
  const when =
    nextRun === null ? routineWhen(routine, now, dates) : ({ kind: "next", at: nextRun } as const)
  return (
    <PanelTabFrame>
      <PanelColumn>
        <div className="flex items-center gap-3">
          <RoutineGlyph kind={routine.kind} />
          <h2 className="min-w-0 flex-1 text-ui-base font-medium">
            <bdi>{title}</bdi>
          </h2>
          <PauseButton routine={routine} onPause={pause} />
        </div>
        {failureLine && <TabAlert>{failureLine}</TabAlert>}
        <dl lang={locale} className="grid grid-cols-[auto_1fr] gap-x-6 gap-y-2 text-ui-sm">
          <Field label={t("when")}>
            <span className="inline-block first-letter:uppercase">{rule}</span>
            {when && <span className="text-muted"> · {routineWhenWords(when, t)}</span>}
          </Field>
          <Field label={t("does")}>
            <span className="whitespace-pre-wrap">
              <DoesText
                does={does}
                documents={{
                  // Gives null for what matches no document, and for everything while the
                  // documents are still loading.
                  pathOf: (written) => findDocument(documents, written),
                  onOpen: (path) => onOpen({ kind: "document", path })
                }}
              />
            </span>
          </Field>
          <Field label={t("works_in")}>
            {thread ? (
              <PanelLink onClick={() => onOpen({ kind: "thread", threadId })}>
                {thread.title}
              </PanelLink>
            ) : (
              t("own_thread")
            )}
          </Field>
        </dl>
      </PanelColumn>
    </PanelTabFrame>
  )
}

/** By the clock that its rule goes by. */
function nextRunText({ kind, summary }: Routine, now: number, copy: RoutinesCopy): string | null {
  // The kind is asked first because it narrows the summary to that of a schedule; the fields after
  // it are read on that ground. The last check is against null and not for falsiness, so a time of
  // 0 would still count.
  if (kind !== "schedule" || summary.paused || summary.nextRunAt === null) return null
  return formatMoment(summary.nextRunAt, now, summary.timeZone, copy.detail)
}

/** A path that somebody has written, from the bot's folder or from the top. */
function findDocument(documents: DocumentsView, written: string): string | null {
  if (documents.kind !== "ready") return null
  const { defaultFolder } = documents.place
  // Folder and path are joined without a separator, so the folder has to bring its own slash: with
  // "bots/a/", a written "plan.md" finds "bots/a/plan.md". If one document fits as written and
  // another fits within the folder, the one that comes first in the rows is taken.
  const found = documents.rows.find(
    ({ path }) => path === written || path === defaultFolder + written
  )
  return found?.path ?? null
}
