import { attributeOf, composedParent, hasAttribute, matches, tagOf } from "./dom.ts"
import type { PageSight } from "./PageSight.ts"

const words = (text: string): ReadonlySet<string> => new Set(text.split(" "))

/** They take clicks or text. */
const ACTIONABLE = words(
  "button checkbox clickable combobox link listbox menuitem menuitemcheckbox menuitemradio option radio searchbox slider spinbutton switch tab textbox treeitem"
)

/** What is written in them is their name. */
const NAMED_BY_CONTENT = words(
  "button checkbox clickable columnheader heading link menuitem menuitemcheckbox menuitemradio option radio rowheader switch tab tooltip treeitem"
)

/** Nothing is lost without them, unless they have a name. */
const GROUPS = words(
  "figure form grid group img list menu menubar radiogroup region tablist tabpanel toolbar tree treegrid"
)

/** One of many: what belongs together stands in the same one. */
const ITEMS = words("article listitem row")

const OTHERS = words(
  "alert alertdialog cell complementary dialog gridcell iframe log main meter navigation progressbar search status table timer"
)

export const takesActions = (role: string): boolean => ACTIONABLE.has(role)
export const isNamedByContent = (role: string): boolean => NAMED_BY_CONTENT.has(role)
export const isGroup = (role: string): boolean => GROUPS.has(role)
export const isItem = (role: string): boolean => ITEMS.has(role)

const isKnown = (role: string): boolean =>
  [ACTIONABLE, NAMED_BY_CONTENT, GROUPS, ITEMS, OTHERS].some((roles) => roles.has(role))

const ROLE_OF_TAG: Readonly<Record<string, string>> = {
  article: "article",
  aside: "complementary",
  button: "button",
  dialog: "dialog",
  fieldset: "group",
  figure: "figure",
  form: "form",
  h1: "heading",
  h2: "heading",
  h3: "heading",
  h4: "heading",
  h5: "heading",
  h6: "heading",
  iframe: "iframe",
  img: "img",
  li: "listitem",
  main: "main",
  meter: "meter",
  nav: "navigation",
  option: "option",
  output: "status",
  progress: "progressbar",
  section: "region",
  summary: "button",
  svg: "img",
  table: "table",
  td: "cell",
  textarea: "textbox",
  th: "columnheader",
  tr: "row"
}

const ROLE_OF_INPUT: Readonly<Record<string, string>> = {
  button: "button",
  checkbox: "checkbox",
  color: "button",
  file: "button",
  image: "button",
  number: "spinbutton",
  radio: "radio",
  range: "slider",
  reset: "button",
  search: "searchbox",
  submit: "button"
}

/** Null for what only holds others together, or is there for its looks. */
export function roleOf(element: Element, sight: PageSight): string | null {
  const role = askedRole(element) ?? roleOfTag(element)
  if (role && takesActions(role)) return role
  if (isEditingHost(element)) return "textbox"
  const isPlain = role === null || role === "none" || isGroup(role) || ITEMS.has(role)
  if (isPlain && looksClickable(element, sight)) return "clickable"
  return role === "none" ? null : role
}

/** Pages write anything there, and a line of a snapshot begins with it. */
function askedRole(element: Element): string | undefined {
  const names = attributeOf(element, "role")?.trim().toLowerCase().split(/\s+/) ?? []
  return names
    .map((name) => (name === "presentation" ? "none" : name))
    .find((name) => name === "none" || (isKnown(name) && name !== "clickable"))
}

function roleOfTag(element: Element): string | null {
  const tag = tagOf(element)
  if (tag === "a" || tag === "area") return hasAttribute(element, "href") ? "link" : null
  if (element instanceof HTMLInputElement) return ROLE_OF_INPUT[element.type] ?? "textbox"
  if (element instanceof HTMLSelectElement) return isListBox(element) ? "listbox" : "combobox"
  return Object.hasOwn(ROLE_OF_TAG, tag) ? (ROLE_OF_TAG[tag] ?? null) : null
}

/** All its entries stand on the page. */
export const isListBox = (select: HTMLSelectElement): boolean => select.multiple || select.size > 1

/** Where a text begins that the user can change in place. */
export const isEditingHost = (element: Element): boolean =>
  matches(element, "[contenteditable]:not([contenteditable=false i])")

/** Scripts can make anything a button, and only its cursor shows it. */
function looksClickable(element: Element, sight: PageSight): boolean {
  if (element instanceof HTMLLabelElement && element.control) {
    // A field that is hidden for its looks is used by its label.
    return sight.isHidden(element.control)
  }
  if (sight.styleOf(element).cursor !== "pointer") return false
  const parent = composedParent(element)
  return parent === null || sight.styleOf(parent).cursor !== "pointer"
}
