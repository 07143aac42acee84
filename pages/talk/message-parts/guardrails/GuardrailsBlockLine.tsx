/*
 * Writes one translated sentence for a guardrail block, chosen by its action and the place where
 * it acted. Without rules the sentence is plain; with rules, a rich translation takes in the list
 * of their names, joined as the user's locale does it.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { GuardrailBlock } from "#shared/records/chat/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"

/** Where rules can act. The service may learn of more places. */
const knownPoints = ["input", "output", "tool_input", "tool_output"] as const

/** What one of the organization's rules did. */
export function GuardrailsBlockLine({ block }: { readonly block: GuardrailBlock }) {
  const { action, toolName = "", rules = [] } = block
  const toolNames = useTranslations("Chat.editor.tools")
  // The cast only satisfies the typed keys. A tool without a translation goes by its raw name.
  const isKnown = toolNames.has(toolName as "web_search")
  const tool = isKnown ? toolNames(toolName as "web_search") : toolName
  const t = useTranslations("Chat.messages.guardrails")
  // An unfamiliar place becomes "other", so the translation key is never built from an arbitrary
  // value.
  const point = knownPoints.find((known) => known === block.point) ?? "other"
  const did = action === "block" ? "block" : "notice"
  if (rules.length === 0) return <p>{t(`${did}.${point}`, { tool })}</p>
  const sentence = <RulesSentence rules={rules} kind={did} />
  return <p>{t.rich(`${did}_with_rules.${point}`, { tool, rules: () => sentence })}</p>
}

type Rule = NonNullable<GuardrailBlock["rules"]>[number]
type Kind = "block" | "notice"

/** The rules' names, as people list things. */
function RulesSentence({ rules, kind }: { readonly rules: readonly Rule[]; readonly kind: Kind }) {
  const list = new Intl.ListFormat(useLocale(), { type: "conjunction" })
  // Formats indexes, not names, so that each element leads back to its rule even when two share a
  // name. Two rules in English give "0", " and ", "1": the literal stays text, the numbers become
  // names.
  const parts = list.formatToParts(rules.map((_, index) => String(index)))
  return parts.map(({ type, value }) =>
    type === "literal" ? value : <RuleName key={value} rule={rules[Number(value)]!} kind={kind} />
  )
}

/** Leads to where the rule is written down, if it is. */
function RuleName({ rule: { name, url }, kind }: { readonly rule: Rule; readonly kind: Kind }) {
  if (url === undefined) return name
  return (
    <a
      href={url}
      target="_blank"
      rel="noopener noreferrer"
      onClick={() => track(TrackingEventName.GUARDRAILS_LINK_CLICKED, { kind })}
      className="underline"
    >
      {name}
    </a>
  )
}
