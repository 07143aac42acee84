/*
 * Turns one element into the parts of a snapshot line: role, name, state marks and current value.
 * The role is settled first because the name depends on it, and an element without a role gets no
 * line. The same sight serves the role, the name and the focus mark. Sensitive fields are held
 * back in two places, the field's own value and the selected mark of its options, and the two must
 * stay in step. Depth is left to the caller, since one element alone does not tell it.
 */
import { attributeOf, hasAttribute, isSensitiveField, matches, tagOf } from "./dom.ts"
import { linkAddress } from "./linkAddress.ts"
import { nameOf } from "./nameOf.ts"
import type { PageSight } from "./PageSight.ts"
import { isGroup, isListBox, roleOf, takesActions } from "./roleOf.ts"
import { flow, toLine } from "./toLine.ts"

/** One line of a snapshot. */
export interface PageEntry {
  readonly role: string
  /** Empty when there is none. */
  readonly name: string
  readonly attributes: readonly string[]
  /** Of the entries around it. */
  readonly depth: number
  /**
   * Either empty or starting with ": ". EntryLines takes an empty one as room for the first words
   * inside the entry.
   */
  readonly suffix: string
  readonly node: Element | null
  /** So that it gets a reference. */
  readonly isActionable: boolean
}

export interface ElementDescription extends Omit<PageEntry, "depth"> {
  /** The text inside needs no lines of its own. */
  readonly saysAll: boolean
}

/** Null for what has no line of its own. */
export function describeElement(
  element: Element,
  sight: PageSight,
  { includeUrls = false }: { readonly includeUrls?: boolean | undefined } = {}
): ElementDescription | null {
  const role = roleOf(element, sight)
  if (role === null) return null
  const { text: name, saysAll } = nameOf(element, role, sight)
  // A group without a name would add a line that says nothing, so it is dropped here, before
  // states and value are read.
  if (!name && isGroup(role)) return null
  const address = includeUrls && role === "link" ? linkAddress(attributeOf(element, "href")) : null
  return {
    role,
    name,
    saysAll,
    attributes: [
      ...statesOf(element, sight),
      ...(address === null ? [] : [`[url=${JSON.stringify(address)}]`])
    ],
    suffix: valueOf(element),
    node: element,
    isActionable: takesActions(role)
  }
}

function statesOf(element: Element, sight: PageSight): string[] {
  const aria = (name: string): string | null => attributeOf(element, `aria-${name}`)
  // A heading tag wins over aria-level: an h2 with aria-level="4" still gives level=2.
  const level = /^h([1-6])$/.exec(tagOf(element))?.[1] ?? aria("level")
  const isOn = element instanceof HTMLInputElement && element.checked
  // The open state belongs to the details element, but the summary is what shows it. For other
  // tags this is null, and both comparisons with details?.open below are false.
  const details = tagOf(element) === "summary" ? element.closest("details") : null
  const states: Readonly<Record<string, boolean>> = {
    disabled: isDisabled(element),
    checked: isOn || aria("checked") === "true",
    "partly checked": aria("checked") === "mixed",
    selected: isChosenOption(element) || aria("selected") === "true",
    pressed: aria("pressed") === "true",
    expanded: aria("expanded") === "true" || details?.open === true,
    collapsed: aria("expanded") === "false" || details?.open === false,
    required: hasAttribute(element, "required") || aria("required") === "true",
    readonly: hasAttribute(element, "readonly") || aria("readonly") === "true",
    invalid: aria("invalid") === "true" || matches(element, ":user-invalid"),
    focused: element === sight.focused
  }
  const marks = Object.keys(states).filter((name) => states[name])
  // An aria-level is free text from the page, so only plain digits get into the brackets.
  return [...(level && /^\d+$/.test(level) ? [`level=${level}`] : []), ...marks].map(
    (mark) => `[${mark}]`
  )
}

export const isDisabled = (element: Element): boolean =>
  matches(element, ":disabled") || attributeOf(element, "aria-disabled") === "true"

/** Which one is chosen is what the field around it holds. */
function isChosenOption(element: Element): boolean {
  // A selected mark on an option would give away the value of a sensitive select, even though
  // valueOf hides it.
  if (!(element instanceof HTMLOptionElement) || !element.selected) return false
  const field = element.closest("select")
  return field === null || !isSensitiveField(field)
}

function valueOf(element: Element): string {
  if (isSensitiveField(element)) return ""
  const value = toLine(flow(shownValue(element)))
  // An empty value stays empty, so no line ends in a lone colon.
  return value && `: ${value}`
}

function shownValue(element: Element): string {
  if (element instanceof HTMLTextAreaElement) return element.value
  if (element instanceof HTMLInputElement) {
    // The value of a checkbox or radio is not its state, which the checked mark shows instead.
    return VALUELESS_INPUTS.has(element.type) ? "" : element.value
  }
  if (element instanceof HTMLSelectElement) return isListBox(element) ? "" : choicesOf(element)
  if (element instanceof HTMLProgressElement || element instanceof HTMLMeterElement) {
    return String(element.value)
  }
  return attributeOf(element, "aria-valuetext") ?? attributeOf(element, "aria-valuenow") ?? ""
}

const VALUELESS_INPUTS: ReadonlySet<string> = new Set([
  "button",
  "checkbox",
  "hidden",
  "image",
  "radio",
  "reset",
  "submit"
])

const MAX_CHOICES = 8

/** Its entries are on the page only while it is open, and whoever fills it has to know them. */
function choicesOf(select: HTMLSelectElement): string {
  // With 11 options the first 8 are named, followed by ", and 3 more". When nothing is selected,
  // selectedIndex is -1, item gives null and the text before the bracket is empty.
  const { length, selectedIndex } = select
  const names = Array.from({ length: Math.min(length, MAX_CHOICES) }, (_, index) =>
    JSON.stringify(select.item(index)?.label.slice(0, 40))
  )
  const others = length > MAX_CHOICES ? `, and ${length - MAX_CHOICES} more` : ""
  return `${select.item(selectedIndex)?.label ?? ""} (one of ${names.join(", ")}${others})`
}
