import { splitFrontMatter } from "#shared/helpers/front-matter/splitFrontMatter.ts"

/** Why a document is only read here: our editor would write these things in another way. */
export type NotEditableReason =
  | "images"
  | "html"
  | "footnotes"
  | "nested_numbered_list"
  | "entities"

export type Editability =
  | { readonly kind: "editable" }
  | { readonly kind: "not_editable"; readonly reason: NotEditableReason }

interface EditabilityOptions {
  /** For editors that write each character of text anew. */
  readonly strict: boolean
}

export function editabilityOf(body: string, { strict }: EditabilityOptions): Editability {
  const reason = findReason(withoutEscapes(withoutCode(body)), strict)
  return reason ? { kind: "not_editable", reason } : { kind: "editable" }
}

function findReason(prose: string, strict: boolean): NotEditableReason | null {
  if (prose.includes("![") || /<img[\s/>]/i.test(prose)) return "images"
  if (/<\/?[a-z!?]/i.test(withoutAutolinks(prose))) return "html"
  if (/\[\^[^\]\s]*\]/.test(prose)) return "footnotes"
  if (hasListInNumberedList(prose)) return "nested_numbered_list"
  return strict && /[<&]/.test(prose) ? "entities" : null
}

/** Signs behind a backslash mean themselves. Our editor writes what people type so. */
const withoutEscapes = (prose: string): string => prose.replaceAll(/\\[!-/:-@[-`{-~]/g, "")

/** Addresses between angle brackets. */
const withoutAutolinks = (prose: string): string =>
  prose.replaceAll(/<(?:[a-z][a-z\d+.-]{1,31}:[^\s<>]*|[^\s<>@]{1,64}@[^\s<>@]{1,255})>/gi, "")

const openingFence = /^ {0,3}(`{3,}(?=[^`]*$)|~{3,})/

/** The text alone. Lines stay where they are. */
export function withoutCode(markdown: string): string {
  let fence: string | null = null
  const lines = markdown.split(/\r?\n/).map((line) => {
    if (fence === null) {
      fence = openingFence.exec(line)?.[1] ?? null
      return fence === null ? line : ""
    }
    const closing = /^ {0,3}(`+|~+)\s*$/.exec(line)?.[1]
    if (closing?.[0] === fence[0] && closing!.length >= fence.length) fence = null
    return ""
  })
  return withoutCodeSpans(lines.join("\n"))
}

/**
 * Goes through the text once: each run of backticks looks for the next one of its length before a blank line. Found
 * with a pattern, spans of a hostile text take minutes.
 */
function withoutCodeSpans(text: string): string {
  return text
    .split(/(\n[^\S\n]*\n)/)
    .map((paragraph) => {
      const runs = [...paragraph.matchAll(/`+/g)].map((run) => ({
        start: run.index,
        length: run[0].length
      }))
      /** By length, the places of the runs that are still ahead, the next one last. */
      const ahead = new Map<number, number[]>()
      for (const [place, { length }] of [...runs.entries()].toReversed()) {
        const places = ahead.get(length) ?? []
        places.push(place)
        ahead.set(length, places)
      }
      let prose = ""
      let from = 0
      for (let place = 0; place < runs.length; place++) {
        const { start, length } = runs[place]!
        const places = ahead.get(length)!
        while (places.length > 0 && places.at(-1)! <= place) places.pop()
        const closing = places.at(-1)
        if (closing === undefined) continue
        prose += paragraph.slice(from, start)
        const end = runs[closing]!
        from = end.start + end.length
        place = closing
      }
      return prose + paragraph.slice(from)
    })
    .join("")
}

/** Our editor would number the outer list anew. */
export function hasListInNumberedList(prose: string): boolean {
  let isInside = false
  for (const line of prose.split("\n")) {
    if (/^\d{1,9}[.)][ \t]/.test(line)) isInside = true
    else if (isInside && /^[ \t]+(?:[-*+]|\d{1,9}[.)])[ \t]/.test(line)) return true
    else if (/^\S/.test(line)) isInside = false
  }
  return false
}

/** The part of a stored text that people edit: what stands before it is for programs. */
export function toEditableSource(text: string): string {
  const { fields, body } = splitFrontMatter(text)
  // Between two lines of dashes may also stand words for people.
  return Object.keys(fields).length === 0 ? text : body
}
