/*
 * Sets up the range mode of DayPicker with the app's classes, arrows, texts and reading direction.
 * The selection stays with the caller: a press goes out through the caller's onSelect, and the
 * range comes back in as a prop. Month and day names come from Intl in the locale of the texts
 * context, while the names of the navigation come from the translations. The time zone goes both
 * to DayPicker and to the formatters, so that a day and its name agree.
 */
import { Direction } from "radix-ui"
import { useContext, useMemo } from "react"
import {
  DayPicker,
  type ChevronProps,
  type ClassNames,
  type PropsBase,
  type PropsRange
} from "react-day-picker"
import { IconChevronLeftSm, IconChevronRightSm } from "../icons/arrows.ts"
import { SivoTextsContext, useUiTranslations } from "../texts/useUiTranslations.ts"
import { readFirstWeekday } from "./readFirstWeekday.ts"

export interface SivoCalendarProps
  extends
    Pick<PropsBase, "today" | "defaultMonth" | "onDayMouseEnter" | "onDayMouseLeave">,
    Pick<PropsRange, "selected" | "onSelect" | "disabled"> {
  /**
   * Required here, because the same instant can fall on different days: 20:00 UTC on 17 June is
   * already 18 June in Tokyo.
   */
  readonly timeZone: string
}

const navButton =
  "grid size-7 place-items-center rounded-control text-muted hover:bg-state-hover hover:text-default aria-disabled:opacity-45"

/** Stays as it is under the pointer, where its text could not be read on the pale ground of other days. */
const endOfRange = "[&>button]:bg-primary! [&>button]:text-inverted-default"

/**
 * A range of a single day is its start and its end at once, so it gets both classes and is rounded
 * on both sides.
 */
const classNames: Partial<ClassNames> = {
  months: "relative",
  nav: "absolute end-0 top-0 flex gap-0.5",
  button_previous: navButton,
  button_next: navButton,
  month_caption: "flex h-7 items-center ps-2 font-medium",
  month_grid: "mt-1 w-full table-fixed border-separate border-spacing-y-0.5",
  weekday: "h-7 text-ui-xs font-normal text-subtle",
  day: "p-0",
  day_button:
    "grid h-8 w-full place-items-center rounded-control -outline-offset-2 hover:bg-state-hover disabled:pointer-events-none",
  today: "font-strong text-brand",
  outside: "text-subtle",
  disabled: "opacity-45",
  range_middle: "bg-state-brand first:rounded-s-control last:rounded-e-control",
  range_start: `rounded-s-control bg-state-brand ${endOfRange}`,
  range_end: `rounded-e-control bg-state-brand ${endOfRange}`
}

/**
 * Kept outside the component, since a new component type at each render would make React mount the
 * arrows afresh.
 */
const components = { Chevron }

/** Days of which a first and a last one can be chosen, with the names of the user's language. */
export function SivoCalendar({ timeZone, ...calendarProps }: SivoCalendarProps) {
  const t = useUiTranslations("Ui.components.datePicker")
  const { locale } = useContext(SivoTextsContext)
  const dir = Direction.useDirection()
  // Building an Intl formatter costs far more than using it, and the grid asks for a name for each
  // of its days, so the formatters are kept until the locale or the zone changes.
  const names = useMemo(() => {
    const writer = (options: Intl.DateTimeFormatOptions) => {
      const format = new Intl.DateTimeFormat(locale, { timeZone, ...options })
      // The bare instant goes in, so the zone given to the formatter alone decides which day is
      // written.
      return (date: Date) => format.format(date.getTime())
    }
    const writeMonth = writer({ month: "long", year: "numeric" })
    const writeWeekday = writer({ weekday: "long" })
    const writeDay = writer({ dateStyle: "full" })
    return {
      formatters: {
        formatCaption: writeMonth,
        formatWeekdayName: writer({ weekday: locale === "ar" ? "narrow" : "short" })
      },
      labels: { labelGrid: writeMonth, labelWeekday: writeWeekday, labelDayButton: writeDay }
    }
  }, [locale, timeZone])
  return (
    <DayPicker
      {...calendarProps}
      mode="range"
      dir={dir}
      timeZone={timeZone}
      weekStartsOn={readFirstWeekday(locale)}
      formatters={names.formatters}
      labels={{
        ...names.labels,
        // These stay outside the memo, whose dependencies do not include the translations.
        labelNav: () => t("months"),
        labelPrevious: () => t("previousMonth"),
        labelNext: () => t("nextMonth")
      }}
      classNames={classNames}
      components={components}
    />
  )
}

/** The calendar itself turns its arrows round where text runs from right to left. */
function Chevron({ orientation, className }: ChevronProps) {
  const Icon = orientation === "left" ? IconChevronLeftSm : IconChevronRightSm
  // The orientation has been turned for the reading direction already, so the icon is told not to
  // follow the text as well.
  return <Icon className={className} size={16} followsText={false} aria-hidden />
}
