/*
 * Shows the chosen day on a button and opens a popover with a calendar for another one. The day
 * itself belongs to the caller; only whether the popover is open is kept here. A pressed day goes
 * to the caller first, then the popover closes, and the new day comes back through the props.
 */
import { useContext, useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import { IconCalendar } from "../icons/files.tsx"
import { createLateComponent } from "../loading/createLateComponent.tsx"
import { SivoPopover, SivoPopoverContent, SivoPopoverTrigger } from "../popover/SivoPopover.tsx"
import { SivoTextsContext, useUiTranslations } from "../texts/useUiTranslations.ts"
import type { DayCalendarProps } from "./DayCalendar.tsx"

export interface SivoDatePickerProps extends Pick<
  DayCalendarProps,
  "selected" | "onSelect" | "minDate"
> {
  /** Says what the day is for. */
  readonly label: string
  /**
   * Reaches the button through the rest props, as it is the button that stands for the field.
   */
  readonly "aria-invalid"?: boolean | undefined
  readonly className?: string | undefined
}

/** A calendar is much to load: it comes when somebody opens the picker. */
const DayCalendar = createLateComponent<DayCalendarProps>(
  async () => (await import("./DayCalendar.tsx")).DayCalendar,
  () => <div className="h-70 w-66" />
)

/** A button that says which day is chosen, and lets another one be chosen. */
export function SivoDatePicker({
  label,
  selected,
  onSelect,
  minDate,
  className,
  ...ariaProps
}: SivoDatePickerProps) {
  const t = useUiTranslations("Ui.components.datePicker")
  // The day is written without a time zone option, so in the browser's own, which fits the local
  // midnight that DayCalendar gives out.
  const { locale } = useContext(SivoTextsContext)
  // Held here rather than left to the popover, because choosing a day has to close it too.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverTrigger asChild>
        <SivoButton {...ariaProps} variant="secondary" icon={IconCalendar} className={className}>
          <span className="sr-only">{label}: </span>
          <span className="truncate leading-5">
            {selected
              ? new Intl.DateTimeFormat(locale, { dateStyle: "medium" }).format(selected)
              : t("chooseDay")}
          </span>
        </SivoButton>
      </SivoPopoverTrigger>
      <SivoPopoverContent aria-label={label} className="w-auto">
        <DayCalendar
          selected={selected}
          minDate={minDate}
          onSelect={(date) => {
            onSelect(date)
            setIsOpen(false)
          }}
        />
      </SivoPopoverContent>
    </SivoPopover>
  )
}
