/** How the user writes times, and by whose clock. It changes on a journey. */
export interface TimeStyle {
  readonly locale: string
  readonly timeZone: string | undefined
}

/** Making a format costs more than a row that shows it. */
const known = new Map<string, ReturnType<typeof makeFormats>>()

export function formatsOf(style: TimeStyle): ReturnType<typeof makeFormats> {
  const name = `${style.locale} ${style.timeZone}`
  const formats = known.get(name) ?? makeFormats(style)
  known.set(name, formats)
  return formats
}

function makeFormats({ locale, timeZone }: TimeStyle) {
  const format = (options: Intl.DateTimeFormatOptions, language = locale) =>
    new Intl.DateTimeFormat(language, { ...options, timeZone })
  const date = { day: "numeric", month: "short" } as const
  return {
    time: format({ hour: "2-digit", minute: "2-digit", hourCycle: "h23" }),
    /** As the language writes it. */
    ownTime: format({ timeStyle: "short" }),
    shortWeekday: format({ weekday: "short" }),
    longWeekday: format({ weekday: "long" }),
    date: format(date),
    dateWithYear: format({ ...date, year: "numeric" }),
    weekdayAndDate: format({ ...date, weekday: "short" }),
    longWeekdayAndDate: format({ ...date, weekday: "long" }),
    weekdayAndDateWithYear: format({ ...date, weekday: "short", year: "numeric" }),
    year: format({ year: "numeric" }, "en"),
    /** "2027-01-31" */
    calendarDay: format({ year: "numeric", month: "2-digit", day: "2-digit" }, "en-CA")
  }
}
