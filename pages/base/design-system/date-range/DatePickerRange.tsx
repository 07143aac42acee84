/*
 * Shows a range of time on a button, and opens presets and a calendar to choose another. The range
 * belongs to the caller: it comes in as `from` and `to` and leaves through the callbacks, while
 * the state here only covers the popover and the last chosen preset. Both ways of choosing pass
 * through `fromPickerDateRange`, and where that gives nothing, the caller hears nothing.
 */
import { useContext, useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconCalendar } from "../icons/files.tsx"
import { createLateComponent } from "../loading/createLateComponent.tsx"
import { SivoPopover, SivoPopoverContent, SivoPopoverTrigger } from "../popover/SivoPopover.tsx"
import { SivoTextsContext, useUiTranslations } from "../texts/useUiTranslations.ts"
import type { CustomDateTimePickerProps } from "./CustomDateTimePicker.tsx"
import {
  fromPickerDateRange,
  isRangeSelected,
  type DateRangeBounds,
  type DateTimeRange,
  type WholeDateTimeRange
} from "./dateRange.ts"
import {
  DateRangePresetButtons,
  useDefaultRanges,
  type DateRangePreset,
  type SelectedDateRangePreset
} from "./DateRangePresetButtons.tsx"

export interface DatePickerRangeProps extends DateTimeRange, DateRangeBounds {
  /** Says what the range is for. */
  readonly label: string
  /** Without them, the last few days. */
  readonly ranges?: readonly DateRangePreset[] | undefined
  /** In which days begin and end, such as "Europe/Oslo". */
  readonly timeZone: string
  /**
   * Called for ranges applied in the calendar, and for presets too where there is no
   * `onPresetChange`.
   */
  readonly onTimeframeChange: (range: WholeDateTimeRange) => void
  /** Called in its place when a preset was chosen. */
  readonly onPresetChange?:
    | ((range: WholeDateTimeRange, preset: DateRangePreset) => void)
    | undefined
  /**
   * For the button, not for the popover.
   */
  readonly className?: string | undefined
}

/** A calendar is much to load: it comes when somebody opens the picker. */
const CustomDateTimePicker = createLateComponent<CustomDateTimePickerProps>(
  async () => (await import("./CustomDateTimePicker.tsx")).CustomDateTimePicker,
  () => <div className="h-85 w-72" />
)

/** A button that says which time is shown, and lets another one be chosen. */
export function DatePickerRange({
  label,
  from,
  to,
  ranges,
  timeZone,
  onTimeframeChange,
  onPresetChange,
  minDate,
  maxDate,
  maxRangeDays,
  className
}: DatePickerRangeProps) {
  const t = useUiTranslations("Ui.components.datePicker")
  // Dates are written by `Intl` and not by the translations, so the locale is needed by itself.
  const { locale } = useContext(SivoTextsContext)
  const [isOpen, setIsOpen] = useState(false)
  /** That of the last opening: the presets shall not change under the pointer. */
  const [currentDate, setCurrentDate] = useState(() => new Date())
  // Kept with its range, so that it can be told later whether the preset still stands for what is
  // shown.
  const [selectedPreset, setSelectedPreset] = useState<SelectedDateRangePreset | null>(null)
  // Called even where `ranges` are given, since hooks have to run on each render.
  const defaultRanges = useDefaultRanges(currentDate)
  const presets = ranges ?? defaultRanges

  const selectPreset = ({ badge, label }: DateRangePreset, range: DateTimeRange) => {
    // Remembered before the range is checked. This does no harm to the label, which also depends
    // on `from` and `to`.
    setSelectedPreset({ badge, label, range })
    const chosen = fromPickerDateRange(range)
    if (!chosen) return
    // Found by its label, so labels have to be unique within `ranges`: of two alike, the first
    // would be reported.
    const preset = presets.find((preset) => preset.label === label)
    // One callback or the other, not both: a caller that passes `onPresetChange` must handle the
    // range there.
    if (onPresetChange && preset) onPresetChange(chosen, preset)
    else onTimeframeChange(chosen)
  }
  // The name of the preset shows only while its range matches `from` and `to`. If the caller sets
  // another range, or does not take over the chosen one, the button falls back to the dates.
  const isPresetShown = selectedPreset && isRangeSelected(selectedPreset.range, { from, to })
  return (
    <SivoPopover
      open={isOpen}
      onOpenChange={(isNowOpen) => {
        // Only on opening, so the presets and the calendar's today count from this moment, even if
        // the page has been open for days.
        if (isNowOpen) setCurrentDate(new Date())
        setIsOpen(isNowOpen)
      }}
    >
      <SivoPopoverTrigger asChild>
        <SivoButton variant="secondary" icon={IconCalendar} className={className}>
          <span className="sr-only">{label}: </span>
          <span className="truncate leading-5">
            {isPresetShown
              ? selectedPreset.label
              : from && to
                ? new Intl.DateTimeFormat(locale, {
                    timeZone,
                    dateStyle: "medium",
                    timeStyle: "short"
                  }).formatRange(from, to)
                : t("choose")}
          </span>
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoPopoverContent
        aria-label={label}
        className="flex w-auto max-w-(--radix-popper-available-width) flex-wrap gap-3"
      >
        <div className="flex min-w-44 flex-1 flex-col gap-0.5">
          <DateRangePresetButtons
            from={from}
            to={to}
            presets={presets}
            onPresetSelect={selectPreset}
            selectedPreset={selectedPreset}
            selectionStyles="bg-state-selected text-default ring-1 ring-darker"
            onClose={() => setIsOpen(false)}
          />
        </div>
        <CustomDateTimePicker
          initialRange={{ from, to }}
          timeZone={timeZone}
          currentDate={currentDate}
          minDate={minDate}
          maxDate={maxDate}
          maxRangeDays={maxRangeDays}
          onApply={(range) => {
            // Without a whole range the popover stays open and nothing changes.
            const chosen = fromPickerDateRange(range)
            if (!chosen) return
            // Otherwise a range entered by hand that matches the last preset would be shown under
            // its name.
            setSelectedPreset(null)
            onTimeframeChange(chosen)
            // Closed by hand, as applying is no event of the popover. The presets do the same
            // through `onClose`.
            setIsOpen(false)
          }}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}
