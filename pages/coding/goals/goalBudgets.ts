import type { Goal } from "#shared/service/code/sessions.ts"

export type GoalBudget =
  /** Null: none was given. */
  { readonly status: "valid"; readonly budget: number | null } | { readonly status: "invalid" }

const none: GoalBudget = { status: "valid", budget: null }
const invalid: GoalBudget = { status: "invalid" }

/** By the marks of the user's language: "1,5m" is 1,500,000 in German. In English commas only group digits. */
export function parseGoalTokenBudget(text: string, locale = "en"): GoalBudget {
  const written = toEnglishMarks(text, locale).replaceAll(/[\s,_]/g, "")
  if (written === "") return none
  const [, digits, decimals, suffix] = /^(\d+)(\.\d+)?([km])?$/i.exec(written) ?? []
  if (digits === undefined || (decimals !== undefined && suffix === undefined)) return invalid
  const multiplier = { k: 1000, m: 1_000_000 }[suffix?.toLowerCase() ?? ""] ?? 1
  const budget = Math.round(Number(digits + (decimals ?? "")) * multiplier)
  return Number.isSafeInteger(budget) && budget > 0 ? { status: "valid", budget } : invalid
}

function toEnglishMarks(text: string, locale: string): string {
  if (!new Intl.NumberFormat(locale).format(0.5).includes(",")) return text
  // A point that doesn't stand before three digits groups nothing: "1.5m" is said everywhere.
  return text.replaceAll(/\.(?=\d{3}(?!\d))/g, "").replaceAll(",", ".")
}

const costPattern = /^(?:\$\s*(?<after>\d+(?:[.,]\d{1,2})?)|(?<before>\d+(?:[.,]\d{1,2})?)\s*\$?)$/

/** In US dollars. A comma is a decimal mark: "1,000" has too many decimals. */
export function parseGoalCostBudget(text: string): GoalBudget {
  const written = text.trim()
  if (written === "") return none
  const { after, before } = costPattern.exec(written)?.groups ?? {}
  const budget = Number((after ?? before)?.replace(",", "."))
  return budget > 0 && Number.isFinite(budget) ? { status: "valid", budget } : invalid
}

export interface GoalBudgetBar {
  readonly kind: "tokens" | "cost"
  /** At most the total. */
  readonly used: number
  readonly total: number
}

type Spending = Pick<Goal, "tokenBudget" | "tokensUsed" | "costBudgetUsd" | "cost">

/** The budget that will be spent first, as it looks now. */
export function mostConsumedGoalBudget(goal: Spending): GoalBudgetBar | null {
  const { tokenBudget, tokensUsed, costBudgetUsd, cost } = goal
  const tokens = toBar("tokens", tokensUsed, tokenBudget)
  const dollars = toBar("cost", cost?.amountUsd ?? 0, costBudgetUsd)
  if (!tokens || !dollars) return tokens ?? dollars
  return dollars.used / dollars.total > tokens.used / tokens.total ? dollars : tokens
}

const toBar = (
  kind: GoalBudgetBar["kind"],
  used: number,
  total: number | null | undefined
): GoalBudgetBar | null => (total == null ? null : { kind, used: Math.min(used, total), total })

/** What a request says of the cost budget: nothing when it stays as it was. */
export const costBudgetChange = (
  budget: number | null,
  before: number | null
): { readonly costBudgetUsd?: number | null } =>
  budget === before ? {} : { costBudgetUsd: budget }
