/*
 * Draws a named row of chips with one selected, and below it a line that explains the current
 * choice. The caller holds the value: a press only reports an id, and the row changes once a new
 * value comes in. With fewer than two choices the chips are left out, and just the name and the
 * description remain.
 */
import { useId } from "react"
import {
  type IconComponent,
  SivoChip,
  SivoChipIcon,
  SivoToggleGroup
} from "../../../base/design-system/index.ts"

export interface ChoiceChipsProps<Choice extends string> {
  /** What is chosen. */
  readonly name: string
  readonly choices: readonly {
    readonly id: Choice
    readonly label: string
    /** Drawn in pixels, twelve each way. */
    readonly icon?: IconComponent
  }[]
  readonly value: Choice
  /** What the choice means. */
  readonly description: string
  readonly onSelect: (choice: Choice) => void
}

/** One of a few ways in which the assistant works on this computer. */
export function ChoiceChips<Choice extends string>({
  name,
  choices,
  value,
  description,
  onSelect
}: ChoiceChipsProps<Choice>) {
  const nameId = useId()
  return (
    <div className="grid gap-1.5 px-3 pt-2 pb-2.5">
      <p id={nameId} className="text-ui-xs font-medium text-muted">
        {name}
      </p>
      {choices.length > 1 && (
        <SivoToggleGroup
          variant="separate"
          aria-labelledby={nameId}
          value={value}
          onValueChange={(chosen) => {
            // The group reports a plain value, and looking it up gives back the narrower type. A
            // value that matches no choice is dropped, so onSelect hears only ids from the list.
            const choice = choices.find(({ id }) => id === chosen)
            if (choice) onSelect(choice.id)
          }}
          className="flex-wrap gap-1"
        >
          {choices.map(({ id, label, icon }) => (
            <SivoChip key={id} value={id}>
              {icon && <SivoChipIcon icon={icon} className="size-3!" />}
              {label}
            </SivoChip>
          ))}
        </SivoToggleGroup>
      )}
      <p className="text-ui-xs text-subtle">{description}</p>
    </div>
  )
}
