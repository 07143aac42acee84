/*
 * Draws a field whose value is a number or an empty text. Typing passes values on unbounded;
 * leaving the field pulls them into the range.
 */
import { SivoField, SivoInput } from "../../../base/design-system/index.ts"
import { useEnteredValue, type EnteredValue } from "./useEnteredValue.ts"

/** An empty text while there is no number in the field. */
interface LLMNumberInputProps extends EnteredValue<number | ""> {
  readonly label: string
  readonly min?: number | undefined
  readonly max?: number | undefined
  readonly step?: number | undefined
}

export function LLMNumberInput(props: LLMNumberInputProps) {
  // Infinite defaults spare the clamp a check for missing limits. The field itself is given finite
  // ones only.
  const { label, min = -Infinity, max = Infinity, step = "any", isDisabled, ...entered } = props
  const [value = "", setValue] = useEnteredValue(entered)
  return (
    <SivoField label={label} keepsMessageLine={false} className="w-40 max-w-full">
      <SivoInput
        type="number"
        min={Number.isFinite(min) ? min : undefined}
        max={Number.isFinite(max) ? max : undefined}
        step={step}
        value={value}
        isDisabled={isDisabled}
        onChange={({ target }) => setValue(target.value === "" ? "" : target.valueAsNumber)}
        // Not before: half of a number may well be too small.
        onBlur={() => {
          // From 10 to 50, a typed 5 stays until the blur makes it 10. An empty field stays empty.
          // If `min` exceeds `max`, `max` wins.
          if (value !== "") setValue(Math.min(max, Math.max(min, value)))
        }}
      />
    </SivoField>
  )
}
