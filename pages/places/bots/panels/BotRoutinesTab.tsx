/*
 * Lists the schedules and triggers of a bot in rows that open a routine, each with a button to
 * pause it. The tab counts them by kind straight from the bot's state and decides whether a choice
 * between the kinds is offered. RoutineRows gets its own routines from the same state and does the
 * filtering and pausing, so it needs no more than an id, a state and a filter.
 */
import { useId, useState } from "react"
import { SivoTabs, SivoTabsList, SivoTabsTrigger } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useNow } from "../../../bots/faces/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import {
  routineDescription,
  routineWhen,
  toRoutineFilter,
  toRoutines,
  useDatesCopy,
  type Routine,
  type RoutineFilter,
  type RoutineWhen
} from "../../../parts/schedules/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { PanelColumn } from "./PanelColumn.tsx"
import { routineKey, routineTitle, type BotPanelTarget } from "./panelTargets.ts"
import { PauseButton, RoutineGlyph, WhenLabel } from "./routineViews.tsx"
import { TabAlert } from "./TabAlert.tsx"
import { TabOnceReady } from "./TabOnceReady.tsx"
import { useRoutines, type BotWithRoutines } from "./useRoutines.ts"

interface BotRoutinesTabProps {
  readonly onOpen: (target: BotPanelTarget) => void
}

/** What a bot does by itself. */
export const BotRoutinesTab = (props: BotRoutinesTabProps) => (
  <TabOnceReady shape="list">
    <ReadyRoutinesTab {...props} />
  </TabOnceReady>
)

/**
 * The order of the tabs. Each entry is also a key into the counts, and all but "all" are used as
 * translation keys too.
 */
const filters = ["all", "schedule", "trigger"] as const

function ReadyRoutinesTab({ onOpen }: BotRoutinesTabProps) {
  const t = useTranslations("Bots.panels")
  const { botId, state } = useBotPageHost()
  // Counts only while both kinds exist. If "trigger" is chosen and the last trigger goes, the tabs
  // disappear and the rows fall back to "all"; otherwise the list would be empty with no tab left
  // to change that. The choice itself is kept and applies again when a trigger comes back.
  const [filter, setFilter] = useState<RoutineFilter>("all")
  // Only the counts are wanted here; the rows are filtered further down, in RoutineRows.
  const { counts } = toRoutineFilter(toRoutines(state.schedules, state.triggers), "all")
  // With 3 schedules and 2 triggers there is something to choose between; with 3 and 0, each tab
  // would show the same rows or none.
  const hasBothKinds = counts.schedule > 0 && counts.trigger > 0
  return (
    <PanelTabFrame>
      <PanelColumn>
        {counts.all === 0 && <p className="px-2 text-ui-sm text-muted">{t("no_routines")}</p>}
        {hasBothKinds && (
          <SivoTabs
            aria-label={t("places.routines")}
            value={filter}
            onValueChange={(value) => setFilter(value as RoutineFilter)}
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
        <div className="grid gap-1">
          <RoutineRows
            botId={botId}
            state={state}
            filter={hasBothKinds ? filter : "all"}
            onOpen={(routine) => onOpen({ kind: "routine", routine })}
          />
        </div>
      </PanelColumn>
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
  // There is one failure line for the whole list, so it stands above the rows and not in the row
  // whose button was pressed.
  const { routines, pause, failureLine } = useRoutines(botId, state)
  // Read once for all rows, so that their times are told from the same moment.
  const now = useNow()
  const dates = useDatesCopy()
  // The pause button stands beside the row and not in it, because the row is a button itself and
  // HTML allows no button within another.
  return (
    <>
      {failureLine && <TabAlert>{failureLine}</TabAlert>}
      {toRoutineFilter(routines, filter).shown.map((routine) => (
        <div key={routineKey(routine)} className="flex items-center gap-1">
          <RoutineRow
            routine={routine}
            when={routineWhen(routine, now, dates)}
            onOpen={() => onOpen(routine)}
          />
          <PauseButton routine={routine} onPause={pause} />
        </div>
      ))}
    </>
  )
}

interface RoutineRowProps {
  readonly routine: Routine
  readonly when: RoutineWhen | null
  readonly onOpen: () => void
}

function RoutineRow({ routine, when, onOpen }: RoutineRowProps) {
  // Makes the three element ids differ from row to row; with fixed ones, each row would be read
  // out with the texts of the first. The title alone is the button's name, and what it does and
  // when follow as its description.
  const id = useId()
  return (
    <button
      type="button"
      aria-labelledby={`${id}title`}
      aria-describedby={`${id}does ${id}when`}
      onClick={onOpen}
      className="flex h-12 min-w-0 flex-1 items-center gap-3 rounded-control px-2 text-start text-ui-sm hover:bg-state-hover"
    >
      <RoutineGlyph kind={routine.kind} />
      <span className="grid min-w-0 flex-1">
        <bdi id={`${id}title`} className="truncate">
          {routineTitle(routine)}
        </bdi>
        <span id={`${id}does`} className="truncate text-ui-xs text-subtle">
          {routineDescription(routine)}
        </span>
      </span>
      <WhenLabel id={`${id}when`} when={when} />
    </button>
  )
}
