/** What a bot's browser shows. The password is never sent. */
export interface BrowserPicture {
  readonly address: string
  readonly page: BrowserPage
  /** By the field's name. */
  readonly values: Readonly<Record<string, string>>
  /**
   * One of the page's fields in `fieldsOf`, "send" included, or null when none has the focus.
   */
  readonly focus: string | null
  readonly words: string | null
}

export type BrowserPage = "market" | "sign_in" | "check" | "form"

/** The fields of each page, in the order of the Tab key. The last one is what sends it. */
export const fieldsOf: Readonly<Record<BrowserPage, readonly string[]>> = {
  market: [],
  sign_in: ["name", "password", "send"],
  check: ["send"],
  form: ["stall", "send"]
}

export type BrowserInput =
  | { readonly type: "press"; readonly field: string }
  | { readonly type: "key"; readonly key: string }
  | { readonly type: "paste"; readonly text: string }

const maxValueLength = 200

export const marketPage = (site: string, words: string | null = null): BrowserPicture => ({
  address: `https://${site}/`,
  page: "market",
  values: {},
  focus: null,
  words
})

/**
 * Begins with the focus on the page's first field: "sign_in" gives the path "/sign-in" and the
 * focus "name", "check" has only "send".
 */
export const pageThatWaits = (
  site: string,
  page: Exclude<BrowserPage, "market">
): BrowserPicture => ({
  address: `https://${site}/${page.replace("_", "-")}`,
  page,
  values: {},
  focus: fieldsOf[page][0] ?? null,
  words: null
})

/** What somebody's hand does to the page. Null when nothing changes. */
export function press(
  picture: BrowserPicture,
  input: BrowserInput
): BrowserPicture | "sent" | null {
  const fields = fieldsOf[picture.page]
  const { focus, values } = picture
  // Null without a focus or on the button, which holds no text. A value that grows too long is
  // cut, not refused.
  const write = (value: string): BrowserPicture | null =>
    focus === null || focus === "send"
      ? null
      : { ...picture, values: { ...values, [focus]: value.slice(0, maxValueLength) } }
  if (input.type === "press") {
    if (!fields.includes(input.field)) return null
    return input.field === "send" ? send(picture) : { ...picture, focus: input.field }
  }
  const written = focus === null ? "" : (values[focus] ?? "")
  // The fields have one line, so a line break and the blanks around it become one space: "quay 1
  // \n north" turns into "quay 1 north".
  if (input.type === "paste") return write(written + input.text.replaceAll(/\s*[\r\n]\s*/g, " "))
  switch (input.key) {
    case "Tab": {
      // Without a focus `indexOf` gives -1, so Tab goes to the first field; from the last it wraps
      // around. A page without fields computes `0 % 0`, which is NaN, and finds undefined.
      const next = fields[(fields.indexOf(focus ?? "") + 1) % fields.length]
      return next === undefined ? null : { ...picture, focus: next }
    }
    case "Enter":
      return send(picture)
    // Counts by code point, so that an emoji of two UTF-16 units isn't split.
    case "Backspace":
      return write(Array.from(written).slice(0, -1).join(""))
    default:
      // Named keys such as "Shift" or "ArrowLeft" are longer than one character and write nothing.
      return Array.from(input.key).length === 1 ? write(written + input.key) : null
  }
}

/**
 * Blanks alone count as empty. The first such field gets the focus, and the picture comes back
 * instead of "sent".
 */
function send(picture: BrowserPicture): BrowserPicture | "sent" {
  const empty = fieldsOf[picture.page].find(
    (field) => field !== "send" && !picture.values[field]?.trim()
  )
  return empty === undefined
    ? "sent"
    : { ...picture, focus: empty, words: "Something is missing here." }
}
