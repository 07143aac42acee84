import { getOwnTimeZone } from "#shared/helpers/values/getOwnTimeZone.ts"
import { SivoCalendar } from "./SivoCalendar.tsx"

export interface DayCalendarProps {
  readonly selected?: Date | undefined
  /** Gets the first moment of the day by the user's clock. */
  readonly onSelect: (date: Date) => void
  /** Days before its own cannot be chosen. */
  readonly minDate?: Date | undefined
}

/** One day, by the user's own clock. */
export function DayCalendar({ selected, onSelect, minDate }: DayCalendarProps) {
  const month = selected ?? minDate
  return (
    <div className="w-66">
      <SivoCalendar
        timeZone={getOwnTimeZone()}
        {...(month && { defaultMonth: month })}
        selected={selected && { from: selected, to: selected }}
        onSelect={(_, pressed) =>
          onSelect(new Date(pressed.getFullYear(), pressed.getMonth(), pressed.getDate()))
        }
        disabled={minDate ? [{ before: minDate }] : []}
      />
    </div>
  )
}
