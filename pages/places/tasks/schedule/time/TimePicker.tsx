/*
 * A controlled combobox for a time of day. Typed characters are intercepted, so the browser does
 * not edit the text: each accepted key makes a complete new time for `onChange`, and the digit to
 * overwrite next is selected once the parent has passed that time back. The list is open exactly
 * while `position` holds coordinates. Focus stays in the field meanwhile, and `active` marks the
 * current option.
 */
import { useEffect, useId, useRef, useState, type ChangeEvent, type KeyboardEvent } from "react"
import { cn, SivoInput } from "../../../../base/design-system/index.ts"
import { toTime } from "../convertSchedule.ts"
import {
  buildTimeAfterDigitInput,
  DIGIT_POSITIONS,
  endHour,
  getDigitIndexForPosition
} from "./digitInput.ts"
import {
  DROPDOWN_HEIGHT,
  getDropdownPosition,
  VIEWPORT_PADDING,
  type DropdownPosition
} from "./getDropdownPosition.ts"
import { parseTypedTime, toHalfOfDay } from "./typedTime.ts"

export interface TimePickerProps {
  /** Such as "09:30". */
  readonly value: string
  /**
   * Called with a complete time after each accepted key, not just at the end of typing.
   */
  readonly onChange: (time: string) => void
  /** Names it where no field does. */
  readonly ariaLabel?: string | undefined
}

const stepMinutes = 30
/**
 * Gives 48 times from "00:00" to "23:30"; step 19 is 570 minutes, or "09:30". Both parts are
 * padded to two digits, so comparing the strings compares the times, which the `findLast` calls
 * below rely on.
 */
const times = Array.from({ length: (24 * 60) / stepMinutes }, (_, step) => {
  const minutes = step * stepMinutes
  return toTime(Math.floor(minutes / 60), minutes % 60)
})

/** A time of day: typed digit by digit, or chosen from a list. */
export function TimePicker({ value, onChange, ariaLabel }: TimePickerProps) {
  const field = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const listId = useId()
  /** Null while the list is closed. */
  const [position, setPosition] = useState<DropdownPosition | null>(null)
  const isOpen = position !== null
  /** Of the list, by the arrow keys. */
  const [active, setActive] = useState<string | null>(null)

  const open = (): void => {
    if (isOpen || !field.current) return
    // Marks the last listed time that is not after the value: for "09:45" that is "09:30".
    setActive(times.findLast((time) => time <= value) ?? null)
    setPosition(getDropdownPosition(field.current.getBoundingClientRect()))
  }
  const close = (): void => setPosition(null)

  // Depends on `isOpen` and not on `position`, so moving the list does not register the listeners
  // anew. One abort removes all four.
  useEffect(() => {
    if (!isOpen) return undefined
    const listening = new AbortController()
    const { signal } = listening
    const place = () =>
      field.current && setPosition(getDropdownPosition(field.current.getBoundingClientRect()))
    const leave = ({ target }: Event) => {
      const isInside = [field, list].some(({ current }) => current?.contains(target as Node))
      if (!isInside) setPosition(null)
    }
    addEventListener("resize", place, { signal })
    // Scroll events do not bubble, so only capture notices a scrolling container. The list has a
    // fixed position and would otherwise stay behind when its field moves.
    addEventListener("scroll", place, { signal, capture: true })
    // Capture sees the press even if a handler further in stops it.
    addEventListener("pointerdown", leave, { signal, capture: true })
    addEventListener("focusin", leave, { signal })
    return () => listening.abort()
  }, [isOpen])

  /** Of the digit that comes next, as long as it is not selected yet: people type fast. */
  const nextPlace = useRef<number | null>(null)
  const selecting = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Remembers the place at once but selects it in a timeout, after the new value has been
  // rendered. A faster second key reads `nextPlace` and cancels the pending timer, so digits typed
  // in a rush still land one after the other.
  const selectDigit = (index: number): void => {
    const place = DIGIT_POSITIONS[index]!
    nextPlace.current = place
    clearTimeout(selecting.current)
    // The field first has to show the new time.
    selecting.current = setTimeout(() => {
      field.current?.setSelectionRange(place, place + 1)
      nextPlace.current = null
    })
  }
  const readSelection = (): { start: number; end: number } => {
    const { current: place } = nextPlace
    // A pending place goes before the real selection, which is out of date until the timer has
    // run.
    if (place !== null) return { start: place, end: place + 1 }
    const { selectionStart, selectionEnd } = field.current!
    return { start: selectionStart ?? 0, end: selectionEnd ?? selectionStart ?? 0 }
  }
  // Giving the focus back does not reopen the list, since only a click or an arrow key opens it.
  const choose = (time: string): void => {
    onChange(time)
    close()
    field.current?.focus()
  }
  const typeDigit = (digit: string): void => {
    // Typing 9 at the start of "12:30" gives "09:30" and digit index 2, so the tens of the minutes
    // are selected next. A digit that fits no time, such as 4 after the 2 of "20:00", changes
    // nothing.
    const typed = buildTimeAfterDigitInput({ digit, ...readSelection(), selectedTime: value })
    if (!typed) return
    setActive(times.findLast((time) => time <= typed.time) ?? null)
    onChange(typed.time)
    selectDigit(typed.nextDigitIndex)
  }
  /** People write "7:30 pm" and "7.30", too: no character stands in the time as it is. */
  const typeOther = (character: string): void => {
    const { start, end } = readSelection()
    // The second digit of the hour is selected, as it is after typing the first. A 1 typed over
    // "09:30" shows "19:30", and a colon then makes it "01:30" and moves on to the minutes.
    const isInHour = start === 1 && end === 2
    const time = isInHour ? endHour(value) : value
    const isHalf = /[ap]/i.test(character)
    if (isInHour || isHalf) onChange(isHalf ? toHalfOfDay(time, character) : time)
    if (isInHour || character === ":") selectDigit(2)
  }
  /** Makes zeros of the selected digits, or of the one before the cursor. */
  const erase = (): void => {
    const selection = readSelection()
    const { start, end } = selection
    // A selected digit that is already zero sends the erasing one place to the left, so repeated
    // presses walk back: "09:45" with the last digit selected becomes "09:40", then "09:00", then
    // "00:00".
    const isErased = end - start === 1 && value[start] === "0"
    const isCaret = start === end
    const place = isCaret || isErased ? Math.max(0, start - 1) : start
    // From the colon, `getDigitIndexForPosition` would look right to the minutes, but erasing
    // moves left, to the second digit of the hour.
    const index = value[place] === ":" ? 1 : getDigitIndexForPosition(place)
    const digit = DIGIT_POSITIONS[index]!
    // A wider selection is passed on whole, and all its digits become zeros.
    const target = isCaret || isErased ? { start: digit, end: digit } : selection
    const erased = buildTimeAfterDigitInput({ digit: "0", ...target, selectedTime: value })
    if (erased) onChange(erased.time)
    selectDigit(index)
  }

  const handleKeyDown = (event: KeyboardEvent): void => {
    const { key } = event
    // Shortcuts such as copy and paste stay with the browser.
    if (event.ctrlKey || event.metaKey || event.altKey) return
    if (/^\d$/.test(key)) typeDigit(key)
    else if (key.length === 1) typeOther(key)
    else if (key === "Backspace" || key === "Delete") erase()
    else if (key === "ArrowDown" || key === "ArrowUp") {
      if (!isOpen) open()
      else {
        const step = key === "ArrowDown" ? 1 : -1
        const from = active === null ? -1 : times.indexOf(active)
        // Wraps at both ends: down from index 47 leads to 0, and the added length keeps up from 0
        // at 47 instead of -1.
        setActive(times[(from + step + times.length) % times.length]!)
      }
    } else if (isOpen && key === "Enter" && active !== null) choose(active)
    else if (isOpen && key === "Escape") close()
    else return
    // Keys without a use here, such as Tab, or Escape with the list closed, have returned already
    // and reach the elements around. Escape that closes the list is stopped, so handlers further
    // out do not act on it as well.
    event.preventDefault()
    event.stopPropagation()
  }
  /** Whatever comes in another way than by keys, such as pasted. */
  const take = ({ target }: ChangeEvent<HTMLInputElement>): void => {
    // Text that cannot be read is dropped, and the controlled input shows `value` again.
    const time = parseTypedTime(target.value)
    if (time !== null) onChange(time)
  }
  return (
    <div className="relative">
      <SivoInput
        ref={field}
        role="combobox"
        aria-label={ariaLabel}
        aria-expanded={isOpen}
        aria-controls={isOpen ? listId : undefined}
        aria-activedescendant={isOpen && active ? `${listId}${active}` : undefined}
        autoComplete="off"
        inputMode="numeric"
        dir="ltr"
        value={value}
        onChange={take}
        onClick={open}
        onKeyDown={handleKeyDown}
        className="tabular-nums"
      />
      {position && (
        // Within the dialog around it, which keeps the focus and the wheel to itself.
        <div
          ref={list}
          id={listId}
          role="listbox"
          aria-label={ariaLabel}
          style={{
            ...position,
            height: DROPDOWN_HEIGHT,
            // A low window has room for it neither above nor below.
            maxHeight: `calc(100dvh - ${position.top + VIEWPORT_PADDING}px)`
          }}
          className="fixed z-menu overflow-y-auto rounded-card-md bg-overlay p-1 text-ui-sm shadow-menu ring-1 ring-darker"
          // The focus stays in the field.
          onMouseDown={(event) => event.preventDefault()}
        >
          {times.map((time) => (
            <div
              key={time}
              id={`${listId}${time}`}
              role="option"
              aria-selected={time === value}
              ref={time === active ? keepInView : undefined}
              onPointerMove={() => time !== active && setActive(time)}
              onClick={() => choose(time)}
              className={cn(
                "rounded-control px-2 py-1 tabular-nums",
                time === active && "bg-state-hover",
                time === value && "font-medium"
              )}
            >
              <bdi>{time}</bdi>
            </div>
          ))}
        </div>
      )}
    </div>
  )
}

/** Only the list moves: `scrollIntoView` would move the form around it, too. */
function keepInView(option: HTMLElement | null): void {
  // As a ref callback it runs when an option becomes active, and with null when one stops being
  // so. `offsetTop` counts from the list, because its fixed position makes it the offset parent.
  const list = option?.parentElement
  if (!option || !list) return
  const bottom = option.offsetTop + option.offsetHeight
  if (option.offsetTop < list.scrollTop) list.scrollTop = option.offsetTop
  else if (bottom > list.scrollTop + list.clientHeight) list.scrollTop = bottom - list.clientHeight
}
