import { useState } from "react"
import type { BotSchedule, BotState } from "#shared/records/bots/BotState.ts"
import {
  IconBolt,
  IconClock,
  SivoBadge,
  SivoButton,
  SivoPerWordCrossfade,
  SivoTabs,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useLocale, useTimeZone, useTranslations } from "../../../base/i18n/index.ts"
import { toFileNameParts, useDocuments, type DocumentsView } from "../../../bots/documents/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import {
  cronLineOf,
  cronWords,
  formatMoment,
  routineDescription,
  toRoutineFilter,
  toRoutines,
  triggerEventText,
  useRoutinesCopy,
  zonePlace,
  type Routine,
  type RoutineFilter,
  type RoutinesCopy
} from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { toDoesParts } from "./doesParts.ts"
import { routineKey, routineTitle, type BotPanelTarget } from "./panelTargets.ts"
import { useRoutines, type BotWithRoutines } from "./useRoutines.ts"
import { useRoutineWhen } from "./useRoutineWords.ts"

interface RoutinesTabProps {
  readonly onOpen: (target: BotPanelTarget) => void
}

/** What a bot does by itself. */
export function BotRoutinesTab({ onOpen }: RoutinesTabProps) {
  const t = useTranslations("Bots.panels")
  const { botId, state } = useBotPageHost()
  const [filter, setFilter] = useState<RoutineFilter>("all")
  const { counts } = toRoutineFilter(toRoutines(state.schedules, state.triggers), "all")
  const hasBothKinds = counts.schedule > 0 && counts.trigger > 0
  return (
    <PanelTabFrame>
      <div className="mx-auto grid max-w-measure gap-1 p-4">
        {counts.all === 0 && <p className="px-2 text-ui-sm text-muted">{t("no_routines")}</p>}
        {hasBothKinds && (
          <SivoTabs
            aria-label={t("places.routines")}
            value={filter}
            onValueChange={(value) => setFilter(value as RoutineFilter)}
            className="mb-2"
          >
            <SivoTabsList>
              {filters.map((known) => (
                <SivoTabsTrigger key={known} value={known}>
                  {t(known === "all" ? "all_routines" : known)} {counts[known]}
                </SivoTabsTrigger>
              ))}
            </SivoTabsList>
          </SivoTabs>
        )}
        <RoutineRows
          botId={botId}
          state={state}
          filter={hasBothKinds ? filter : "all"}
          onOpen={(routine) => onOpen({ kind: "routine", routine })}
        />
      </div>
    </PanelTabFrame>
  )
}

interface RoutineRowsProps {
  readonly botId: string
  readonly state: BotWithRoutines
  readonly filter: RoutineFilter
  readonly onOpen: (routine: Routine) => void
}

/** The routines of one bot, each with the way to pause it. */
export function RoutineRows({ botId, state, filter, onOpen }: RoutineRowsProps) {
  const { routines, pause, failureLine } = useRoutines(botId, state)
  const whenOf = useRoutineWhen(useNow())
  return (
    <>
      {failureLine && (
        <p role="alert" className="px-2 text-ui-sm text-danger">
          {failureLine}
        </p>
      )}
      {toRoutineFilter(routines, filter).shown.map((routine) => (
        <div key={routineKey(routine)} className="flex items-center gap-1">
          <button
            type="button"
            onClick={() => onOpen(routine)}
            className="flex h-12 min-w-0 flex-1 items-center gap-3 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover"
          >
            <RoutineGlyph kind={routine.kind} />
            <span className="grid min-w-0 flex-1">
              <bdi className="truncate">{routineTitle(routine)}</bdi>
              <span className="truncate text-ui-xs text-subtle">{routineDescription(routine)}</span>
            </span>
            <WhenLabel routine={routine} whenOf={whenOf} />
          </button>
          <PauseButton routine={routine} onPause={pause} />
        </div>
      ))}
    </>
  )
}

const filters = ["all", "schedule", "trigger"] as const

interface PauseButtonProps {
  readonly routine: Routine
  readonly onPause: (routine: Routine, paused: boolean) => Promise<void>
}

function PauseButton({ routine, onPause }: PauseButtonProps) {
  const t = useTranslations("Bots.panels")
  const { paused } = routine.summary
  return (
    <SivoButton variant="ghost" size="sm" onClick={() => void onPause(routine, !paused)}>
      <SwapText text={t(paused ? "resume" : "pause")} />
    </SivoButton>
  )
}

const SwapText = ({ text }: { readonly text: string }) => (
  <SivoPerWordCrossfade phraseKey={text}>{text}</SivoPerWordCrossfade>
)

export function RoutineGlyph({ kind }: Pick<Routine, "kind">) {
  const t = useTranslations("Bots.panels")
  const Icon = kind === "schedule" ? IconClock : IconBolt
  return (
    <span role="img" aria-label={t(kind)} className="shrink-0 text-muted">
      <Icon aria-hidden size={16} />
    </span>
  )
}

interface WhenLabelProps {
  readonly routine: Routine
  readonly whenOf: (routine: Routine) => string | null
}

const WhenLabel = ({ routine, whenOf }: WhenLabelProps) =>
  routine.summary.paused ? (
    <SivoBadge>{whenOf(routine)}</SivoBadge>
  ) : (
    <span className="shrink-0 text-end text-ui-xs whitespace-nowrap text-subtle tabular-nums">
      {whenOf(routine)}
    </span>
  )

interface RoutineViewProps {
  readonly botId: string
  readonly state: BotWithRoutines & Pick<BotState, "threads" | "documentsChange">
  /** Of the routine: its kind and its id. */
  readonly shownKey: string
  readonly onOpen: (target: BotPanelTarget) => void
}

/** One thing that a bot does by itself. */
export function BotRoutineTab({ botId, state, shownKey, onOpen }: RoutineViewProps) {
  const t = useTranslations("Bots.panels")
  const locale = useLocale()
  const copy = useRoutinesCopy()
  const now = useNow()
  const { routines, pause, failureLine } = useRoutines(botId, state)
  const whenOf = useRoutineWhen(now)
  const here = useTimeZone()
  const documents = useDocuments(botId, now, state.documentsChange ?? null)
  const routine = routines.find((known) => routineKey(known) === shownKey)
  if (!routine) {
    return <p className="m-auto p-6 text-center text-ui-sm text-muted">{t("routine_gone")}</p>
  }
  const { threadId, does } = routine.summary
  const thread = state.threads.find(({ id }) => id === threadId)
  const rule =
    routine.kind === "schedule"
      ? scheduleText(routine.summary, here, copy)
      : triggerEventText(routine.summary.source, routine.summary.eventType, copy.event)
  const nextRun = nextRunText(routine, now, copy)
  const when = nextRun === null ? whenOf(routine) : t("next", { at: nextRun })
  return (
    <PanelTabFrame>
      <div lang={locale} className="mx-auto grid max-w-measure gap-4 p-6">
        <div className="flex items-center gap-3">
          <RoutineGlyph kind={routine.kind} />
          <h2 className="min-w-0 flex-1 text-ui-base font-medium">
            <bdi>{routineTitle(routine)}</bdi>
          </h2>
          <PauseButton routine={routine} onPause={pause} />
        </div>
        {failureLine && (
          <p role="alert" className="text-ui-sm text-danger">
            {failureLine}
          </p>
        )}
        <dl className="grid grid-cols-[auto_1fr] gap-x-6 gap-y-2 text-ui-sm">
          <dt className="text-subtle">{t("when")}</dt>
          <dd>
            {rule}
            {when !== null && <span className="text-muted"> · {when}</span>}
          </dd>
          <dt className="text-subtle">{t("does")}</dt>
          <dd className="wrap-anywhere whitespace-pre-wrap">
            {toDoesParts(does, (written) => findDocument(documents, written)).map((part, place) =>
              part.kind === "text" ? (
                part.text
              ) : (
                <button
                  // oxlint-disable-next-line react/no-array-index-key -- a document may be named twice
                  key={place}
                  type="button"
                  title={part.path}
                  onClick={() => onOpen({ kind: "document", path: part.path })}
                  className="text-brand underline underline-offset-2"
                >
                  {toFileNameParts(part.path).fileName}
                </button>
              )
            )}
          </dd>
          <dt className="text-subtle">{t("works_in")}</dt>
          <dd>
            {thread ? (
              <button
                type="button"
                onClick={() => onOpen({ kind: "thread", threadId })}
                className="text-brand underline underline-offset-2"
              >
                {thread.title}
              </button>
            ) : (
              t("own_thread")
            )}
          </dd>
        </dl>
      </div>
    </PanelTabFrame>
  )
}

/** A rule that has no plain words stands as it is. Its clock is named where it isn't the user's own. */
function scheduleText(
  { rule, timeZone }: BotSchedule,
  here: string | undefined,
  copy: RoutinesCopy
): string {
  const line = cronLineOf(rule.trim().split(/\s+/))
  const text = (line && cronWords(line, copy.rule)?.text) ?? rule
  return timeZone === here ? text : `${text}, ${zonePlace(timeZone, copy.detail)}`
}

/** By the clock that its rule goes by. */
function nextRunText({ kind, summary }: Routine, now: number, copy: RoutinesCopy): string | null {
  if (kind !== "schedule" || summary.paused || summary.nextRunAt === null) return null
  return formatMoment(summary.nextRunAt, now, summary.timeZone, copy.detail)
}

/** A path that somebody has written, from the bot's folder or from the top. */
function findDocument(documents: DocumentsView, written: string): string | null {
  if (documents.kind !== "ready") return null
  const { defaultFolder } = documents.place
  const found = documents.rows.find(
    ({ path }) => path === written || path === defaultFolder + written
  )
  return found?.path ?? null
}
