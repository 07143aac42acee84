import { isDisabled } from "./describeElement.ts"
import {
  notActionable,
  staleRef,
  type ChoicePayload,
  type NotActionable,
  type PageAnswer
} from "./messages.ts"
import { findField } from "./prepareFillTarget.ts"

export interface Choice {
  /** False for all other elements: nothing was done. */
  readonly isChosen: boolean
}

/** What fields hold that have a picker in place of a text. */
const EXAMPLES: Readonly<Partial<Record<string, string>>> = {
  color: "#1a2b3c",
  date: "2026-12-31",
  "datetime-local": "2026-12-31T14:30",
  month: "2026-12",
  range: "50",
  time: "14:30",
  week: "2026-W53"
}

const MAX_LISTED = 20

/** Sets a list, a date or the like, as its user would with the picker. */
export function chooseValue({
  target,
  text,
  clear
}: ChoicePayload): PageAnswer<Choice> | NotActionable {
  const element = findField(target)
  if (element === undefined) return staleRef
  const isList = element instanceof HTMLSelectElement
  const isPicker = element instanceof HTMLInputElement && EXAMPLES[element.type] !== undefined
  if (!isList && !isPicker) return { status: "ok", isChosen: false }
  if (isDisabled(element) || (isPicker && element.readOnly)) {
    return notActionable("The field cannot be changed")
  }
  element.focus()
  const problem = isList ? chooseOption(element, text, clear) : setValue(element, text)
  if (problem) return notActionable(problem)
  for (const type of ["input", "change"]) {
    element.dispatchEvent(new Event(type, { bubbles: true, composed: true }))
  }
  return { status: "ok", isChosen: true }
}

const fold = (words: string): string => words.trim().toLowerCase()

/** What the assistant has to know when there is no such entry. */
function chooseOption(select: HTMLSelectElement, text: string, clear: boolean): string | null {
  const wanted = fold(text)
  const options = [...select.options].filter((option) => !isDisabled(option))
  const option =
    options.find(({ label }) => fold(label) === wanted) ??
    options.find(({ value }) => fold(value) === wanted)
  if (!option) {
    const labels = options
      .slice(0, MAX_LISTED)
      .map(({ label }) => JSON.stringify(label.slice(0, 60)))
    const others = options.length > MAX_LISTED ? `, and ${options.length - MAX_LISTED} more` : ""
    return `The list has no such entry. It has ${labels.join(", ")}${others}`
  }
  if (select.multiple && clear) for (const other of options) other.selected = false
  option.selected = true
  return null
}

function setValue(input: HTMLInputElement, text: string): string | null {
  const before = input.value
  input.value = text.trim()
  // The browser takes what it does not understand for nothing, or for its own default.
  const isTaken = text.trim() === "" || isSame(input.value, text.trim())
  if (isTaken) return null
  input.value = before
  return `The field takes a value such as ${EXAMPLES[input.type]}`
}

const isSame = (value: string, text: string): boolean =>
  value !== "" && text.toLowerCase().startsWith(value.toLowerCase())
