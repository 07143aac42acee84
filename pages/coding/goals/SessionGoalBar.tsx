/*
 * Draws the bar that shows a session's goal with its status, usage and a menu of actions.
 * SessionGoalBar reads the goal from the session and the controls from the provider, and passes
 * both to GoalBar once they exist. The menu's entries come from goalActionItems, which binds the
 * status to the controls, and the costs per model follow below them. The bar keeps no state of its
 * own, so a change of the goal in the session shows at the next render.
 */
import type { ComponentType } from "react"
import type { Goal } from "#shared/service/code/sessions.ts"
import {
  cn,
  IconDots,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuLabel,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoWendleProgressBar
} from "../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../base/i18n/index.ts"
import { useCodeSession } from "../session/index.ts"
import { goalActionItems } from "./goalActions.ts"
import { mostConsumedGoalBudget } from "./goalBudgets.ts"
import { CheckGlyph, ExclamationGlyph, PauseGlyph, PlayGlyph } from "./goalGlyphs.tsx"
import { goalModelCostLines, goalUsageLabel } from "./goalUsage.ts"
import { useSessionGoalControls, type SessionGoalControls } from "./SessionGoalProvider.tsx"

export interface SessionGoalBarProps {
  /** By the name that the costs give a model, what people call it. */
  readonly modelLabels: ReadonlyMap<string, string>
}

/** Above the composer: what the session works towards, and what that has cost so far. */
export function SessionGoalBar({ modelLabels }: SessionGoalBarProps) {
  const goal = useCodeSession().state?.goal
  const controls = useSessionGoalControls()
  // Without a goal, or outside a provider that offers controls, nothing is drawn. GoalBar can
  // therefore rely on both.
  return goal && controls && <GoalBar goal={goal} controls={controls} modelLabels={modelLabels} />
}

interface GoalBarProps extends SessionGoalBarProps {
  readonly goal: Goal
  readonly controls: SessionGoalControls
}

function GoalBar({ goal, controls, modelLabels }: GoalBarProps) {
  const t = useTranslations("Code")
  const locale = useLocale()
  const { objective, status, cost } = goal
  // A goal that is complete shows no progress, even if it had a budget. Otherwise the bar follows
  // the budget that mostConsumedGoalBudget picks, and is left out if there is none.
  const budget = status === "complete" ? null : mostConsumedGoalBudget(goal)
  return (
    <section
      aria-label={t("session.goal.name")}
      className="mb-2 flex items-center gap-2 rounded-dialog bg-muted py-1.5 ps-3 pe-2 text-ui-sm"
    >
      <GoalStatusMark status={status} />
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3">
        <span dir="auto" title={objective} className="min-w-0 flex-[1_1_14rem] truncate">
          {objective}
        </span>
        <span className="flex min-w-0 items-center gap-2 text-ui-xs text-muted tabular-nums">
          {budget && (
            <SivoWendleProgressBar
              value={budget.used}
              total={budget.total}
              className="w-12 shrink-0"
            />
          )}
          <span className="truncate">{goalUsageLabel(t, goal, locale)}</span>
        </span>
      </div>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant="ghost"
            size="sm"
            mode="icon-only"
            icon={IconDots}
            aria-label={t("session.goal.menu")}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          {goalActionItems(t, status, controls).map(({ action, label, run }) => (
            <SivoDropdownMenuItem key={action} onSelect={run}>
              {label}
            </SivoDropdownMenuItem>
          ))}
          <ModelCosts cost={cost} modelLabels={modelLabels} />
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </section>
  )
}

/** Where several models work, or one without a price. */
function ModelCosts({ cost, modelLabels }: Pick<Goal, "cost"> & SessionGoalBarProps) {
  const t = useTranslations("Code.session.goal")
  // The locale is read before the early return below, because hooks have to run in the same order
  // on every render.
  const lines = goalModelCostLines(cost, useLocale())
  // Returns before the separator, which would otherwise stand at the end of the menu with nothing
  // after it.
  if (lines.length === 0) return null
  return (
    <>
      <SivoDropdownMenuSeparator />
      {lines.map((line) => (
        <SivoDropdownMenuLabel key={line.model} className="flex justify-between gap-6">
          <bdi className="min-w-0 truncate">{modelLabels.get(line.model) ?? line.model}</bdi>
          <span className="tabular-nums">
            {line.kind === "priced" ? line.amount : t("unpriced")}
          </span>
        </SivoDropdownMenuLabel>
      ))}
    </>
  )
}

interface Look {
  readonly glyph: ComponentType
  /**
   * Part of the translation key. Using this instead of the status keeps a status without a look
   * from asking for a text that may not exist.
   */
  readonly name: "active" | "paused" | "complete" | "other"
  readonly className: string
}

/**
 * Keyed by plain strings, so a status that isn't listed is allowed and falls to the look below. A
 * new status needs an entry here, and its name in Look, to get a mark of its own.
 */
const looks: Readonly<Record<string, Look>> = {
  active: { glyph: PlayGlyph, name: "active", className: "bg-primary text-inverted-default" },
  paused: { glyph: PauseGlyph, name: "paused", className: "bg-(--border-darker) text-default" },
  complete: { glyph: CheckGlyph, name: "complete", className: "bg-primary text-inverted-default" }
}
/** The agent can't go on by itself. */
const stuck: Look = {
  glyph: ExclamationGlyph,
  name: "other",
  className: "bg-basic-yellow-subtle text-default"
}

function GoalStatusMark({ status }: Pick<Goal, "status">) {
  const t = useTranslations("Code.session.goal.status")
  // The own-property check matters because the status can be any string: "constructor" would
  // otherwise find an inherited function, which is truthy and would hide the fallback. "paused"
  // finds its entry, and an unlisted status ends at stuck.
  const { glyph: Glyph, name, className } = (Object.hasOwn(looks, status) && looks[status]) || stuck
  return (
    <span
      role="img"
      aria-label={t(name)}
      title={t(name)}
      className={cn("grid size-4 shrink-0 place-items-center rounded-full", className)}
    >
      <Glyph />
    </span>
  )
}
