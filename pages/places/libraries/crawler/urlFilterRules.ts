import type { UrlFilterOperator } from "#shared/service/libraryCrawler.ts"

export const RULE_TYPES = ["include", "exclude"] as const
export const RULE_VERBS = ["contains", "starts_with", "ends_with", "equals"] as const

export type RuleType = (typeof RULE_TYPES)[number]
export type RuleVerb = (typeof RULE_VERBS)[number]

/** Says which addresses of a website a crawler takes. */
export interface UrlFilterRule {
  readonly id: string
  readonly operator: UrlFilterOperator
  readonly value: string
}

export interface RuleDraft {
  /** Of the rule that is edited. Null makes a new one. */
  readonly id: string | null
  readonly type: RuleType | undefined
  readonly verb: RuleVerb | undefined
  readonly value: string
}

export const generateRuleId = (): string => crypto.randomUUID()

export const toOperator = (type: RuleType, verb: RuleVerb): UrlFilterOperator => `${type}_${verb}`

export function splitOperator(operator: UrlFilterOperator): {
  readonly type: RuleType
  readonly verb: RuleVerb
} {
  const [type = ""] = operator.split("_", 1)
  return { type: type as RuleType, verb: operator.slice(type.length + 1) as RuleVerb }
}

/** The rules with what was written. Null when something is missing. */
export function saveRule(
  rules: readonly UrlFilterRule[],
  { id, type, verb, value: typed }: RuleDraft
): readonly UrlFilterRule[] | null {
  const value = typed.trim()
  if (!type || !verb || value === "") return null
  const rule = { id: id ?? generateRuleId(), operator: toOperator(type, verb), value }
  return id === null ? [...rules, rule] : rules.map((other) => (other.id === id ? rule : other))
}
