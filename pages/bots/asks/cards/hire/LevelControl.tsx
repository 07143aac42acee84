/*
 * Lets somebody pick a level, as segments or as a menu that share the same options and the same
 * handler. `LevelMeter` draws a level as three bars and lights those up to its index in
 * `HIRE_LEVELS`: index 1 lights two. The order of that list therefore has to run from least to
 * most.
 */
import { HIRE_LEVELS, type HireLevel } from "#shared/records/bots/InboxItem.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../../../base/design-system/index.ts"
import { useAskTexts } from "../../words/useAskTexts.ts"

/** Of its bars, in pixels. */
const METER_HEIGHTS = [5, 8, 11]

/** How much a level allows, at a glance. */
export const LevelMeter = ({ level }: { readonly level: HireLevel }) => (
  <span aria-hidden className="inline-flex items-end gap-0.5 pb-0.5">
    {METER_HEIGHTS.map((height, place) => (
      <span
        key={height}
        className="w-0.75 rounded-xs bg-current"
        style={{ height, opacity: place <= HIRE_LEVELS.indexOf(level) ? 1 : 0.25 }}
      />
    ))}
  </span>
)

export interface LevelControlProps {
  readonly label: string
  /**
   * May be a part of `HIRE_LEVELS`: code hosts offer only "reads" and "own".
   */
  readonly levels: readonly HireLevel[]
  readonly level: HireLevel
  readonly isDisabled: boolean
  readonly onChange: (level: HireLevel) => void
}

/** Segments where there is room for them, and else a menu. */
export function LevelControl({ label, levels, level, isDisabled, onChange }: LevelControlProps) {
  const t = useAskTexts()
  // Both controls hand back a plain string. Looking it up narrows the type and drops whatever
  // isn't on offer, so `onChange` only gets one of `levels`.
  const choose = (chosen: string): void => {
    const known = levels.find((one) => one === chosen)
    if (known) onChange(known)
  }
  // Both controls are rendered, and styles hide one by the width of the container named "hire",
  // which `HireCard` sets. Without such a container the menu would show at every width.
  const options = levels.map((one) => ({ level: one, text: t(`access.levels.${one}`) }))
  return (
    <>
      <SivoToggleGroup
        aria-label={label}
        value={level}
        isDisabled={isDisabled}
        onValueChange={choose}
        className="hidden w-fit @min-[480px]/hire:flex"
      >
        {options.map((option) => (
          <SivoToggleGroupItem key={option.level} value={option.level} className="gap-1.5">
            <LevelMeter level={option.level} />
            {option.text}
          </SivoToggleGroupItem>
        ))}
      </SivoToggleGroup>
      <SivoSelect value={level} disabled={isDisabled} onValueChange={choose}>
        <SivoSelectTrigger aria-label={label} className="w-fit @min-[480px]/hire:hidden" />
        <SivoSelectContent>
          {options.map((option) => (
            <SivoSelectItem key={option.level} value={option.level}>
              {option.text}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
    </>
  )
}
