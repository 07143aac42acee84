/*
 * Draws one full-width button per preset, with its label and either its own badge or the length of
 * its range. The range and the remembered preset belong to the caller, and each button compares
 * both with what its preset gives at this drawing to know whether it is pressed. A press hands the
 * preset on with a range computed at that moment, and then closes. Presets can be the caller's own
 * or come from the hook, whose ranges all end at the date it is given.
 */
import { subDays } from "date-fns/subDays"
import { useMemo, type ReactNode } from "react"
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoDuration } from "../duration/SivoDuration.tsx"
import { cn } from "../kit/cn.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { isDateRangePresetSelected, type DateTimeRange } from "./dateRange.ts"

export interface DateRangePreset {
  /** Tells it from the others too. */
  readonly label: string
  /** Computed anew at each call: "the last two days" goes on. */
  readonly getRange: () => DateTimeRange
  /** In place of the length of the range. */
  readonly badge?: string | undefined
}

export interface SelectedDateRangePreset extends Pick<DateRangePreset, "badge" | "label"> {
  /** As it was when the preset was chosen. */
  readonly range: DateTimeRange
}

const DEFAULT_DAYS = [2, 3, 4]

export function useDefaultRanges(currentDate: Date): readonly DateRangePreset[] {
  const t = useUiTranslations("Ui.components.datePicker")
  // The list stays the same object until the texts or the date change, so a caller that makes a
  // new Date at each render gets new presets each time.
  return useMemo(
    () =>
      DEFAULT_DAYS.map((days) => ({
        label: t("ranges.xDaysAgo", { days }),
        // Counts back from the given date, not from the clock: with 18 June 15:30 and 2 days, the
        // range runs from 16 June 15:30 to 18 June 15:30.
        getRange: () => getDefaultPresetRange(currentDate, days)
      })),
    [t, currentDate]
  )
}

const getDefaultPresetRange = (currentDate: Date, days: number): DateTimeRange => ({
  from: subDays(currentDate, days),
  to: currentDate
})

export interface DateRangePresetButtonsProps extends DateTimeRange {
  readonly presets: readonly DateRangePreset[]
  readonly onPresetSelect: (preset: DateRangePreset, range: DateTimeRange) => void
  readonly selectedPreset: SelectedDateRangePreset | null
  readonly selectionStyles: string
  readonly onClose: () => void
}

export function DateRangePresetButtons({
  from,
  to,
  presets,
  onPresetSelect,
  selectedPreset,
  selectionStyles,
  onClose
}: DateRangePresetButtonsProps) {
  return presets.map((preset) => {
    // Serves the mark and the length badge only; a press asks the preset again.
    const range = preset.getRange()
    const isSelected = isDateRangePresetSelected({
      currentFrom: from,
      currentTo: to,
      currentPresetRange: range,
      presetLabel: preset.label,
      selectedPresetLabel: selectedPreset?.label,
      selectedPresetRange: selectedPreset?.range
    })
    return (
      <SivoButton
        key={preset.label}
        variant="ghost"
        aria-pressed={isSelected}
        className={cn("w-full justify-between", isSelected && selectionStyles)}
        onClick={() => {
          // The moment of the press counts.
          onPresetSelect(preset, preset.getRange())
          onClose()
        }}
      >
        <span className="truncate leading-5">{preset.label}</span>
        {preset.badge ? (
          <DistanceBadge>{preset.badge}</DistanceBadge>
        ) : (
          <DateRangeDurationBadge {...range} />
        )}
      </SivoButton>
    )
  })
}

/**
 * A length needs both ends, so a range with one of them missing shows "N/A".
 */
export function DateRangeDurationBadge({ from, to }: DateTimeRange) {
  return (
    <DistanceBadge>
      {from && to ? (
        <SivoDuration tag="span" format="badge" value={to.getTime() - from.getTime()} />
      ) : (
        "N/A"
      )}
    </DistanceBadge>
  )
}

export function DistanceBadge({ children }: { readonly children: ReactNode }) {
  return <SivoBadge color="neutral">{children}</SivoBadge>
}
