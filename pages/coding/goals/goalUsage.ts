/*
 * Turns what a goal has used into short texts: tokens, time and dollars, each by locale.
 * `goalUsageLabel` joins them into one line, and `goalModelCostLines` splits the cost by model
 * where the total isn't enough. A missing cost and a cost of zero are told apart only where no
 * cost budget is set.
 */
import type { Goal } from "#shared/service/code/sessions.ts"
import { formatDuration } from "../../base/design-system/index.ts"
import type { useTranslations } from "../../base/i18n/index.ts"

type GoalCost = NonNullable<Goal["cost"]>

/** Without a locale, the app's own language. */
type Locale = string | undefined

/** As short as possible: "12.3K". */
export const formatGoalTokens = (tokens: number, locale?: Locale): string =>
  new Intl.NumberFormat(locale, { notation: "compact", maximumFractionDigits: 1 }).format(tokens)

export const formatGoalDuration = (seconds: number, locale?: Locale): string =>
  formatDuration(seconds * 1000, locale ?? navigator.language)

/** A sum that would round to nothing shows its first digits. `isRound` leaves out cents that are none. */
export function formatUsd(amount: number, isRound = false, locale?: Locale): string {
  // With two decimals 0.004 would read as "$0.00"; one significant digit makes it "$0.004". Zero
  // itself isn't tiny and stays "$0.00".
  const isTiny = amount > 0 && amount < 0.01
  return new Intl.NumberFormat(locale, {
    style: "currency",
    currency: "USD",
    ...(isTiny && { maximumSignificantDigits: 1 }),
    ...(isRound && { trailingZeroDisplay: "stripIfInteger" as const })
  }).format(amount)
}

export const formatGoalCost = (cost: GoalCost | null | undefined, locale?: Locale): string =>
  formatUsd(cost?.amountUsd ?? 0, false, locale)

/**
 * A budget of 10 reads "$10", one of 2.5 still "$2.50".
 */
export const formatGoalCostBudget = (budgetUsd: number, locale?: Locale): string =>
  formatUsd(budgetUsd, true, locale)

export type GoalModelCostLine =
  | { readonly kind: "priced"; readonly model: string; readonly amount: string }
  | { readonly kind: "unpriced"; readonly model: string }

/** None where the sum says it all. */
export function goalModelCostLines(
  cost: Pick<GoalCost, "models"> | null | undefined,
  locale?: Locale
): readonly GoalModelCostLine[] {
  const models = cost?.models ?? []
  // A single priced model equals the sum, and no models give no lines. A single unpriced one is
  // listed, because the sum can't show that its price is unknown.
  if (models.length <= 1 && models.every(({ amountUsd }) => amountUsd !== null)) return []
  return models.map(({ model, amountUsd }) =>
    amountUsd === null
      ? { kind: "unpriced", model }
      : { kind: "priced", model, amount: formatUsd(amountUsd, false, locale) }
  )
}

/** Null when nothing is known of money. */
export function formatGoalCostUsage(
  { cost, costBudgetUsd }: Pick<Goal, "cost" | "costBudgetUsd">,
  locale?: Locale
): string | null {
  // Null and undefined both mean no budget. With a budget but no cost yet, the text begins at
  // zero: "$0.00 / $2.50".
  if (costBudgetUsd == null) return cost ? formatGoalCost(cost, locale) : null
  return `${formatGoalCost(cost, locale)} / ${formatGoalCostBudget(costBudgetUsd, locale)}`
}

type CodeTranslator = ReturnType<typeof useTranslations<"Code">>

/** What the goal has cost so far. Budgets no longer matter once it is reached. */
export function goalUsageLabel(t: CodeTranslator, goal: Goal, locale?: Locale): string {
  const isComplete = goal.status === "complete"
  const used = formatGoalTokens(goal.tokensUsed, locale)
  const tokens =
    goal.tokenBudget === null || isComplete
      ? t("session.goal.usage.tokens", { used })
      : t("session.goal.usage.tokens_of_budget", {
          used,
          budget: formatGoalTokens(goal.tokenBudget, locale)
        })
  const { cost } = goal
  // A null budget for a reached goal leaves the bare cost, just as the tokens lose their "of" part
  // above.
  const money = formatGoalCostUsage(
    { cost, costBudgetUsd: isComplete ? null : goal.costBudgetUsd },
    locale
  )
  const duration = formatGoalDuration(goal.timeUsedSeconds, locale)
  // Unknown money drops out with its separator: "900 tokens · 2m 5s".
  return [tokens, ...(money === null ? [] : [money]), duration].join(" · ")
}
