/*
 * Edits a list of address rules as a controlled input: the rules live with the caller, and each
 * change hands over a new list. Every rule is a button that opens a popover, with a further
 * popover for adding one. The popover works on a draft of its own, so nothing reaches the list
 * until it is saved. A rule stores its type and verb in one operator, which is split for the
 * sentence and for the two selects.
 */
import { useState } from "react"
import {
  IconPlus,
  IconXmark,
  SivoButton,
  SivoField,
  SivoInput,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  RULE_TYPES,
  RULE_VERBS,
  saveRule,
  splitOperator,
  type RuleDraft,
  type RuleType,
  type RuleVerb,
  type UrlFilterRule
} from "./urlFilterRules.ts"

export interface CrawlerUrlFilterInputProps {
  readonly rules: readonly UrlFilterRule[]
  readonly onChange: (rules: readonly UrlFilterRule[]) => void
}

/**
 * The null id sets a new rule apart from an existing one, whose draft carries its id.
 */
const newRule: RuleDraft = { id: null, type: "include", verb: "contains", value: "" }

/** Which addresses of a website are read: one rule below the other. */
export function CrawlerUrlFilterInput({ rules, onChange }: CrawlerUrlFilterInputProps) {
  const t = useTranslations("Libraries.crawler.rule")
  // A null from `saveRule` means that the draft was not accepted. The list then stays as it is,
  // and the false result keeps the popover open.
  const save = (draft: RuleDraft): boolean => {
    const saved = saveRule(rules, draft)
    if (saved) onChange(saved)
    return saved !== null
  }
  const describe = ({ operator, value }: UrlFilterRule): string =>
    t("as_sentence", { ...splitOperator(operator), value })
  // The buttons are of type "button" because a plain one would submit the surrounding form.
  // Removal filters by id, so two rules with the same text can be removed separately.
  return (
    <div className="grid gap-1.5">
      {rules.map((rule) => {
        const text = describe(rule)
        const { id, operator, value } = rule
        return (
          <div key={id} className="flex min-w-0 items-center gap-1">
            <RulePopover
              initial={{ id, ...splitOperator(operator), value }}
              onSave={save}
              trigger={
                <SivoButton
                  type="button"
                  variant="soft"
                  aria-label={t("edit", { rule: text })}
                  className="min-w-0 shrink"
                >
                  <span dir="auto" className="truncate">
                    {text}
                  </span>
                </SivoButton>
              }
            />
            <SivoButton
              type="button"
              variant="ghost"
              mode="icon-only"
              icon={IconXmark}
              aria-label={t("remove", { rule: text })}
              onClick={() => onChange(rules.filter((other) => other.id !== id))}
            />
          </div>
        )
      })}
      <div>
        <RulePopover
          initial={newRule}
          onSave={save}
          trigger={
            <SivoButton type="button" variant="secondary" icon={IconPlus}>
              {t("add")}
            </SivoButton>
          }
        />
      </div>
    </div>
  )
}

interface RulePopoverProps {
  readonly initial: RuleDraft
  /** False when something is missing. */
  readonly onSave: (draft: RuleDraft) => boolean
  readonly trigger: React.ReactNode
}

function RulePopover({ initial, onSave, trigger }: RulePopoverProps) {
  const t = useTranslations("Libraries.crawler.rule")
  const [isOpen, setIsOpen] = useState(false)
  // `initial` is read here for the first render only; later values come in when the popover opens.
  const [draft, setDraft] = useState(initial)
  const edit = (change: Partial<RuleDraft>): void => setDraft({ ...draft, ...change })
  const save = (): void => {
    // Closes only after an accepted save, so a rejected draft can still be corrected.
    if (onSave(draft)) setIsOpen(false)
  }
  return (
    <SivoPopover
      open={isOpen}
      onOpenChange={(opens) => {
        setIsOpen(opens)
        // Each opening starts from the rule as it is now. Edits abandoned by closing are dropped,
        // and the popover for adding is blank again after a save.
        if (opens) setDraft(initial)
      }}
    >
      <SivoPopoverTrigger asChild>{trigger}</SivoPopoverTrigger>
      <SivoPopoverContent className="grid gap-3">
        <Choice
          label={t("type")}
          value={draft.type}
          choices={RULE_TYPES.map((type) => [type, t(`types.${type}`)])}
          onChoose={(type: RuleType) => edit({ type })}
        />
        <Choice
          label={t("verb")}
          value={draft.verb}
          choices={RULE_VERBS.map((verb) => [verb, t(`verbs.${verb}`)])}
          onChoose={(verb: RuleVerb) => edit({ verb })}
        />
        <SivoField label={t("value")}>
          <SivoInput
            autoFocus
            dir="ltr"
            maxLength={500}
            placeholder={t("value_placeholder")}
            value={draft.value}
            onChange={({ target }) => edit({ value: target.value })}
            onKeyDown={(event) => {
              // While text is being composed with an input method, Enter confirms the composition
              // and must not save.
              if (event.key !== "Enter" || event.nativeEvent.isComposing) return
              // The form around it is for the whole crawler.
              event.preventDefault()
              // This path bypasses the button's check for a blank value, so the answer of `onSave`
              // decides whether the popover closes.
              save()
            }}
          />
        </SivoField>
        <SivoButton type="button" isDisabled={draft.value.trim() === ""} onClick={save}>
          {t("save")}
        </SivoButton>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

interface ChoiceProps<Value extends string> {
  readonly label: string
  /**
   * Undefined is passed to the select as an empty string, meaning that nothing is chosen.
   */
  readonly value: Value | undefined
  readonly choices: readonly (readonly [value: Value, text: string])[]
  readonly onChoose: (value: Value) => void
}

/**
 * A labelled select over a fixed set of strings. An empty value reported by the select is ignored,
 * so `onChoose` isn't called with it; the cast relies on the items being made from `choices`.
 */
const Choice = <Value extends string>({ label, value, choices, onChoose }: ChoiceProps<Value>) => (
  <SivoField label={label}>
    <SivoSelect value={value ?? ""} onValueChange={(chosen) => chosen && onChoose(chosen as Value)}>
      <SivoSelectTrigger className="w-full" />
      <SivoSelectContent>
        {choices.map(([choice, text]) => (
          <SivoSelectItem key={choice} value={choice}>
            {text}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  </SivoField>
)
