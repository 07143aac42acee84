/*
 * Draws a slider for one number and writes the current value, in the reader's locale, beside the
 * label. The same writer formats the value for the slider.
 */
import { SivoField, SivoSlider } from "../../../base/design-system/index.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { useEnteredValue, type EnteredValue } from "./useEnteredValue.ts"

interface LLMSliderProps extends EnteredValue<number> {
  readonly label: string
  readonly min: number
  readonly max: number
  readonly step?: number | undefined
  readonly unit?: string | undefined
}

export function LLMSlider({ label, min, max, step, unit, isDisabled, ...entered }: LLMSliderProps) {
  const locale = useLocale()
  // Until something is entered, `min` is shown, but it isn't reported as a value.
  const [value = min, setValue] = useEnteredValue(entered)
  // The filter drops a missing unit, which would otherwise leave a space at the end.
  const write = (number: number) => [number.toLocaleString(locale), unit].filter(Boolean).join(" ")
  return (
    <SivoField
      label={label}
      labelEndContent={<span className="text-ui-sm text-muted">{write(value)}</span>}
      keepsMessageLine={false}
      className="w-80 max-w-full"
    >
      <SivoSlider
        min={min}
        max={Math.max(min, max)}
        step={step ?? chooseStep(max - min)}
        value={[Math.min(Math.max(value, min), max)]}
        formatValue={write}
        isDisabled={isDisabled}
        onValueChange={([next]) => next !== undefined && setValue(next)}
      />
    </SivoField>
  )
}

/** Whole numbers, but for a range that has hardly any. */
function chooseStep(range: number): number {
  // A range of 10 moves by 1, a range of 2 by 0.02. A range of 0 would give a step of 0, so it
  // takes 1.
  return range >= 5 ? 1 : range / 100 || 1
}
