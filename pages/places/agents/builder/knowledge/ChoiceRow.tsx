/*
 * Draws one setting as a searchable list from which several things can be chosen. The caller owns
 * the selection: `value` comes in as ids, and each change goes out through `onChange`. The names
 * come from `choices`, and an id without a name there still gets an entry. Without choices the
 * list shows a notice instead, and opening it after a failure asks for them again.
 */
import {
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxEmpty,
  SivoComboboxItem,
  SivoComboboxLoading,
  SivoComboboxTrigger,
  SivoSetting
} from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"

export interface Choice {
  readonly id: string
  readonly name: string
}

export interface ChoiceRowProps {
  readonly title: string
  readonly description: string
  /** Undefined while they are on their way. */
  readonly choices: readonly Choice[] | undefined
  /**
   * Choices are undefined both while they load and after a first failure. This tells the two
   * apart.
   */
  readonly hasFailed?: boolean
  readonly onRetry?: () => void
  /** By id. */
  readonly value: readonly string[]
  readonly isDisabled: boolean
  /**
   * Gets the whole new selection, not the one id that was added or removed.
   */
  readonly onChange: (value: string[]) => void
}

/** Things of one kind that the agent may use. */
export function ChoiceRow({
  title,
  description,
  choices,
  hasFailed = false,
  onRetry,
  value,
  isDisabled,
  onChange
}: ChoiceRowProps) {
  const t = useTranslations("agent_page.knowledge")
  const format = useFormatter()
  const known = new Map(choices?.map(({ id, name }) => [id, name]))
  // Somebody else may have chosen what this user can't see. It can still be taken away.
  const unknown = choices ? value.filter((id) => !known.has(id)) : []
  // The unknown ones come last. They share a label but keep their ids, so each can be deselected
  // by itself.
  const shown = [...(choices ?? []), ...unknown.map((id) => ({ id, name: t("unknown") }))]
  // In the order of `value`: with "a" known as "Mail", ["a", "x"] gives "Mail" and the label for
  // unknown things.
  const names = value.map((id) => known.get(id) ?? t("unknown"))
  return (
    <SivoSetting.Row title={title} description={description} className="w-62">
      <SivoCombobox
        multiple
        value={value}
        onValueChange={(chosen) => onChange([...chosen])}
        onOpenChange={(isOpen) => {
          // Opening is the retry, as the notice has no button. While the first load is still
          // running, it asks for nothing more.
          if (isOpen && hasFailed) onRetry?.()
        }}
      >
        <SivoComboboxTrigger
          placeholder={t("nothing")}
          disabled={isDisabled}
          title={names.join("\n")}
        >
          {choices ? format.list(names) : value.length > 0 && t("loading")}
        </SivoComboboxTrigger>
        <SivoComboboxContent searchPlaceholder={t("search")}>
          {!choices && (
            <SivoComboboxLoading>{t(hasFailed ? "load_failed" : "loading")}</SivoComboboxLoading>
          )}
          {choices && <SivoComboboxEmpty>{t("not_found")}</SivoComboboxEmpty>}
          {choices &&
            shown.map(({ id, name }) => (
              <SivoComboboxItem key={id} value={id} keywords={[name]}>
                <span dir="auto" className="block wrap-anywhere">
                  {name}
                </span>
              </SivoComboboxItem>
            ))}
        </SivoComboboxContent>
      </SivoCombobox>
    </SivoSetting.Row>
  )
}
