/*
 * Drives the range picker in a real browser with a stopped clock, once through calendar and text
 * fields and once through a preset. A small wrapper holds the range as a page would, so that what
 * the picker reports comes back to it as props. The mock records what was reported, and each test
 * has to stop the clock first, which also clears that mock.
 */
import { useState } from "react"
import { expect, it, onTestFinished, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
// Its dates build on those of the page, which tests replace: so it comes first.
import "./CustomDateTimePicker.tsx"
import { DatePickerRange, type DatePickerRangeProps } from "./DatePickerRange.tsx"
import type { DateTimeRange } from "./dateRange.ts"

const onChange = vi.fn()

/**
 * Props of a test are spread after the defaults and so win over them. The preset handler is
 * wrapped only when a test gives one, so the picker can still see that there is none.
 */
function Picker(props: Partial<DatePickerRangeProps>) {
  const [range, setRange] = useState<DateTimeRange>({})
  return (
    <DatePickerRange
      {...range}
      label="Deliveries"
      timeZone="Asia/Tokyo"
      onTimeframeChange={(next) => {
        onChange(next)
        setRange(next)
      }}
      {...props}
      onPresetChange={
        props.onPresetChange &&
        ((next, preset) => {
          props.onPresetChange!(next, preset)
          setRange(next)
        })
      }
    />
  )
}

/**
 * The name of the trigger begins with the label and goes on with the choice, so only its beginning
 * is matched.
 */
const open = () => userEvent.click(page.getByRole("button", { name: /^Deliveries/ }))

/**
 * Only Date is replaced: timers run on as usual, so waiting for elements and drawing still work.
 */
function stopClock(time: string): void {
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(time) })
  onTestFinished(() => void vi.useRealTimers())
  onChange.mockClear()
}

it("chooses days as they are in its time zone, and types times into them", async () => {
  // In Tokyo it is the 18th already.
  stopClock("2026-06-17T20:00:00Z")
  await mount(<Picker />)
  await open()
  await userEvent.click(page.getByRole("button", { name: /June 10/ }))
  // The 18th is today in Tokyo, so the end is not midnight but now: 20:00 UTC is 05:00 there.
  await userEvent.click(page.getByRole("button", { name: /June 18/ }))
  await expect.element(page.getByRole("textbox", { name: "To" })).toHaveValue("2026-06-18 05:00")
  const from = page.getByRole("textbox", { name: "From", exact: true })
  // Already a readable date, 1 June, though the typing is not done; the full text after it has to
  // replace that. 06:30 on the 11th in Tokyo is 21:30 UTC on the 10th.
  await userEvent.fill(from, "2026-06-1")
  await userEvent.fill(from, "2026-06-11 06:30")
  await userEvent.click(page.getByRole("button", { name: "Apply" }))
  expect(onChange.mock.calls).toEqual([
    [{ from: new Date("2026-06-10T21:30:00Z"), to: new Date("2026-06-17T20:00:00Z") }]
  ])
})

it("gives the caller's own preset, and keeps it chosen", async () => {
  stopClock("2026-06-17T20:00:00Z")
  const from = new Date("2026-06-01T00:00:00Z")
  const preset = { label: "Since the fair", getRange: () => ({ from, to: new Date() }) }
  const onPresetChange = vi.fn<NonNullable<DatePickerRangeProps["onPresetChange"]>>()
  await mount(<Picker ranges={[preset]} onPresetChange={onPresetChange} />)
  await open()
  // Nine seconds pass between the drawing of the list and the press.
  vi.setSystemTime(new Date("2026-06-17T20:00:09Z"))
  await userEvent.click(page.getByRole("button", { name: /Since the fair/ }))
  const [range, given] = onPresetChange.mock.calls[0]!
  expect(given).toBe(preset)
  // That of the press, not that of the drawing.
  expect(range.to >= new Date("2026-06-17T20:00:09Z")).toBe(true)
  await expect.element(page.getByRole("button")).toHaveTextContent("Deliveries: Since the fair")
  // A preset is reported through its own handler alone.
  expect(onChange).not.toHaveBeenCalled()
})
