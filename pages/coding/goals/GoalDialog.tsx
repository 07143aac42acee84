/*
 * Shows the form in which a goal is set, edited or replaced, and hands checked values to onSubmit.
 * GoalDialog keeps the last state it was given, so the form has something to draw after state has
 * become null. GoalForm holds the three entries as raw text, parses the budgets on every render
 * and reports the text through onEntered. Helper line, error and submit all rest on that same
 * parsed result.
 */
import { useEffect, useEffectEvent, useState, type FormEvent, type ReactNode } from "react"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogFooter,
  SivoDialogTitle,
  SivoField,
  SivoInput,
  SivoTextarea
} from "../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../base/i18n/index.ts"
import { SESSION_GOAL_OBJECTIVE_MAX_LENGTH } from "./goalActions.ts"
import { parseGoalCostBudget, parseGoalTokenBudget, type GoalBudget } from "./goalBudgets.ts"
import type { GoalDialogState, GoalValues } from "./GoalDialogState.ts"
import { formatGoalCostBudget } from "./goalUsage.ts"
import type { EnteredGoal } from "./keptGoals.ts"

interface GoalDialogProps {
  /** Null: there is none to show. */
  readonly state: GoalDialogState | null
  readonly isSubmitting: boolean
  readonly onSubmit: (state: GoalDialogState, values: GoalValues) => void
  readonly onDismiss: () => void
  /** Hears what stands in the dialog, and each change of it. */
  readonly onEntered: (state: GoalDialogState, entered: EnteredGoal) => void
}

/** What the agent is to reach, and what that may cost. */
export function GoalDialog({ state, onDismiss, ...form }: GoalDialogProps) {
  // States are compared by identity. A new object raises count, which is the form's key, so the
  // inputs start afresh from that state. Going from one state to null and back to the same object
  // keeps the key: count stays at 1, say, and the form isn't reset by it.
  const [last, setLast] = useState({ state, count: 0 })
  // It can still be read while the dialog fades.
  if (state && state !== last.state) setLast({ state, count: last.count + 1 })
  return (
    <SivoDialog open={state !== null} onOpenChange={(isOpen) => !isOpen && onDismiss()}>
      <SivoDialogContent size="md">
        {last.state && (
          <GoalForm key={last.count} {...form} state={last.state} onDismiss={onDismiss} />
        )}
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * Narrows state: the form is drawn only where there is one to show.
 */
interface GoalFormProps extends GoalDialogProps {
  readonly state: GoalDialogState
}

function GoalForm({ state, isSubmitting, onSubmit, onDismiss, onEntered }: GoalFormProps) {
  const t = useTranslations("Code.session.goal.dialog")
  const locale = useLocale()
  const format = useFormatter()
  const { mode, initialValues, entered } = state
  // Text from an earlier attempt wins over the initial values, since it may hold what no number
  // can express, such as a half-written budget.
  const first = entered ?? toEntered(initialValues)
  const [objective, setObjective] = useState(first.objective)
  const [tokens, setTokens] = useState(first.tokens)
  const [cost, setCost] = useState(first.cost)
  // An effect event sees the current state and onEntered without making them dependencies.
  // Otherwise a new callback from the parent would run the effect though no text had changed.
  const tell = useEffectEvent((changed: EnteredGoal) => onEntered(state, changed))
  // Runs after mounting too, so the unchanged first text is reported as well.
  useEffect(() => tell({ objective, tokens, cost }), [objective, tokens, cost])
  // An empty objective is no error until the first attempt to submit; one that is too long is
  // reported at once.
  const [wasTried, setWasTried] = useState(false)
  const tokenBudget = parseGoalTokenBudget(tokens, locale)
  const costBudget = parseGoalCostBudget(cost)
  // The limit and the submitted value use the trimmed text, while the field and onEntered keep the
  // spaces as typed.
  const words = objective.trim()
  const isTooLong = words.length > SESSION_GOAL_OBJECTIVE_MAX_LENGTH
  const objectiveError = isTooLong
    ? t("validation.objective_max_length", { max: SESSION_GOAL_OBJECTIVE_MAX_LENGTH })
    : wasTried && words === ""
      ? t("validation.objective_missing")
      : undefined

  const submit = (event: FormEvent): void => {
    event.preventDefault()
    // The form stands in a portal, and yet in the composer's tree.
    event.stopPropagation()
    // Enter in an input submits as well, so a second attempt during the first has to be stopped
    // here.
    if (isSubmitting) return
    setWasTried(true)
    if (words === "" || isTooLong) return
    // The budget fields already show their errors. An empty budget can pass as valid with the
    // value null, which means no limit.
    if (tokenBudget.status === "invalid" || costBudget.status === "invalid") return
    onSubmit(state, {
      objective: words,
      tokenBudget: tokenBudget.budget,
      costBudgetUsd: costBudget.budget
    })
  }
  return (
    <form noValidate onSubmit={submit} className="flex flex-col gap-4">
      <header className="flex flex-col gap-1.5 pe-8">
        <SivoDialogTitle>{t(`title.${mode.kind}`)}</SivoDialogTitle>
        <SivoDialogDescription className="wrap-anywhere">
          {mode.kind === "replace"
            ? t("replaces", { objective: shorten(mode.currentObjective) })
            : t("description")}
        </SivoDialogDescription>
      </header>
      <SivoField label={t("objective")} error={objectiveError}>
        <SivoTextarea
          dir="auto"
          rows={4}
          autoFocus
          placeholder={t("objective_placeholder")}
          value={objective}
          onChange={({ target }) => setObjective(target.value)}
        />
      </SivoField>
      <div className="grid gap-4 sm:grid-cols-2">
        <BudgetField
          label={t("token_budget")}
          placeholder={t("token_budget_placeholder")}
          budget={tokenBudget}
          error={t("validation.token_budget")}
          describe={(budget) =>
            t("tokens_understood", { budget: format.number(budget), count: budget })
          }
        >
          <SivoInput dir="ltr" value={tokens} onChange={({ target }) => setTokens(target.value)} />
        </BudgetField>
        <BudgetField
          label={t("cost_budget")}
          placeholder={t("cost_budget_placeholder")}
          budget={costBudget}
          error={t("validation.cost_budget")}
          describe={(budget) => formatGoalCostBudget(budget, locale)}
        >
          <SivoInput dir="ltr" value={cost} onChange={({ target }) => setCost(target.value)} />
        </BudgetField>
      </div>
      <SivoDialogFooter>
        <SivoButton variant="ghost" onClick={onDismiss}>
          {t("cancel")}
        </SivoButton>
        <SivoButton type="submit" isLoading={isSubmitting}>
          {t(`submit.${mode.kind}`)}
        </SivoButton>
      </SivoDialogFooter>
    </form>
  )
}

/**
 * The ?? operator replaces just a missing budget by empty text: null becomes "", 1500 becomes
 * "1500", and 0 would stay "0".
 */
const toEntered = ({ objective, tokenBudget, costBudgetUsd }: GoalValues): EnteredGoal => ({
  objective,
  tokens: tokenBudget?.toString() ?? "",
  cost: costBudgetUsd?.toString() ?? ""
})

interface BudgetFieldProps {
  readonly label: string
  /** Said while there is no budget. */
  readonly placeholder: string
  readonly budget: GoalBudget
  readonly error: string
  /**
   * Called with a number only: an invalid budget, or a valid one that is null, shows the
   * placeholder instead.
   */
  readonly describe: (budget: number) => string
  readonly children: ReactNode
}

/** Says what was understood: the two budgets read commas differently. */
const BudgetField = ({
  label,
  placeholder,
  budget,
  error,
  describe,
  children
}: BudgetFieldProps) => (
  <SivoField
    label={label}
    error={budget.status === "invalid" ? error : undefined}
    helper={
      budget.status === "valid" && budget.budget !== null ? describe(budget.budget) : placeholder
    }
  >
    {children}
  </SivoField>
)

const SHOWN_LENGTH = 300

/**
 * A text of 300 stays whole. One of 301 is cut to 300, loses any space at its new end and gains
 * the ellipsis, so the result is never longer than 301.
 */
const shorten = (text: string): string =>
  text.length > SHOWN_LENGTH ? `${text.slice(0, SHOWN_LENGTH).trimEnd()}…` : text
