/*
 * Draws checkboxes whose ticked items form one array of strings, held wherever `useEnteredValue`
 * decides.
 */
import {
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxLabel
} from "../../../base/design-system/index.ts"
import { useEnteredValue, type EnteredValue } from "./useEnteredValue.ts"

interface LLMChecklistProps extends EnteredValue<readonly string[]> {
  readonly items: readonly string[]
  readonly label?: string | undefined
}

export function LLMChecklist({ items, label, isDisabled, ...entered }: LLMChecklistProps) {
  // A change rebuilds the array from `choices`, so it follows their order: with c ticked among a,
  // b and c, ticking a gives [a, c]. Values that aren't among the items drop out then.
  const [ticked = [], setTicked] = useEnteredValue(entered)
  // An item is its own React key and value, so it may stand here only once.
  const choices = [...new Set(items)]
  return (
    <fieldset className="flex min-w-0 flex-col gap-2">
      {label && <legend className="mb-2 text-ui-sm font-medium wrap-anywhere">{label}</legend>}
      {choices.map((item) => (
        <SivoCheckboxContainer key={item}>
          <SivoCheckbox
            checked={ticked.includes(item)}
            isDisabled={isDisabled}
            onCheckedChange={(isTicked) =>
              setTicked(
                choices.filter((other) => (other === item ? isTicked : ticked.includes(other)))
              )
            }
          />
          <SivoCheckboxLabel className="wrap-anywhere">{item}</SivoCheckboxLabel>
        </SivoCheckboxContainer>
      ))}
    </fieldset>
  )
}
