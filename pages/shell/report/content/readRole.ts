/**
 * Finds an element's role: a role attribute wins, then links and inputs are decided by their
 * attributes, and other tags are looked up in a table. What isn't covered gives undefined, and
 * callers must cope with that.
 */
const inputRoles: Readonly<Record<string, string>> = {
  button: "button",
  checkbox: "checkbox",
  email: "textbox",
  image: "button",
  number: "spinbutton",
  radio: "radio",
  range: "slider",
  reset: "button",
  search: "searchbox",
  submit: "button",
  tel: "textbox",
  text: "textbox",
  url: "textbox"
}

const implicitRoles: Readonly<Record<string, string>> = {
  article: "article",
  aside: "complementary",
  button: "button",
  dialog: "dialog",
  footer: "contentinfo",
  form: "form",
  h1: "heading",
  h2: "heading",
  h3: "heading",
  h4: "heading",
  h5: "heading",
  h6: "heading",
  header: "banner",
  img: "img",
  li: "listitem",
  main: "main",
  nav: "navigation",
  ol: "list",
  option: "option",
  progress: "progressbar",
  select: "combobox",
  table: "table",
  td: "cell",
  textarea: "textbox",
  th: "columnheader",
  tr: "row",
  ul: "list"
}

/** What an element is to its user, said by itself or by its tag. */
export function readRole(element: Element): string | undefined {
  // Of several roles the first counts: " tab button" gives "tab". An empty attribute gives an
  // empty string, which falls through to the tag.
  const [given] = element.getAttribute("role")?.trim().split(/\s+/) ?? []
  if (given) return given
  const tag = element.localName
  if (tag === "a" || tag === "area") return element.hasAttribute("href") ? "link" : undefined
  // A missing or empty type counts as text. Types outside the table, such as password, have no
  // role here.
  if (tag === "input") return inputRoles[(element.getAttribute("type") || "text").toLowerCase()]
  return implicitRoles[tag]
}
