import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"

export interface ChoiceSelectProps<Value extends string> {
  readonly label: string
  readonly value: Value | undefined
  /** With their texts, in their order. */
  readonly choices: readonly (readonly [value: Value, text: string])[]
  readonly onChoose: (value: Value) => void
  readonly isDisabled?: boolean | undefined
}

/** At the end of a row: what somebody may do. */
export function ChoiceSelect<Value extends string>({
  label,
  value,
  choices,
  onChoose,
  isDisabled = false
}: ChoiceSelectProps<Value>) {
  return (
    <SivoSelect
      value={value ?? ""}
      // The control may report that nothing is chosen: that chooses nothing.
      onValueChange={(chosen) => chosen && onChoose(chosen as Value)}
      disabled={isDisabled}
    >
      <SivoSelectTrigger aria-label={label} className="w-38 shrink-0" />
      <SivoSelectContent>
        {choices.map(([choice, text]) => (
          <SivoSelectItem key={choice} value={choice}>
            {text}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}
