/*
 * Shows the range picker, the custom calendar and the picker of one day as gallery examples. The
 * first and the last keep their choice in state, while the calendar starts from a fixed range and
 * drops what is applied.
 */
import { useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { CustomDateTimePicker } from "./CustomDateTimePicker.tsx"
import { DatePickerRange } from "./DatePickerRange.tsx"
import type { DateTimeRange } from "./dateRange.ts"
import { SivoDatePicker } from "./SivoDatePicker.tsx"

const now = new Date("2026-06-18T15:30:00")

function Picker() {
  const [range, setRange] = useState<DateTimeRange>({})
  return (
    <DatePickerRange
      {...range}
      label="Deliveries"
      timeZone="Europe/Oslo"
      maxRangeDays={31}
      onTimeframeChange={setRange}
    />
  )
}

/**
 * The initial range is over nine days long, more than the seven allowed, so the example opens on a
 * range past its limit.
 */
function Calendar() {
  return (
    <CustomDateTimePicker
      timeZone="Europe/Oslo"
      currentDate={now}
      maxDate={now}
      maxRangeDays={7}
      initialRange={{ from: new Date("2026-06-03T08:00:00"), to: new Date("2026-06-12T17:00:00") }}
      onApply={() => {}}
    />
  )
}

function Day() {
  const [day, setDay] = useState<Date>()
  return <SivoDatePicker label="Delivery" selected={day} onSelect={setDay} minDate={now} />
}

export default {
  title: "Date ranges",
  examples: { Picker, Calendar, "One day": Day }
} satisfies GallerySection
