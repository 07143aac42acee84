import type { MarkdownSerializer } from "prosemirror-markdown"
import type { Node } from "prosemirror-model"

type MarkWriter = ConstructorParameters<typeof MarkdownSerializer>[1][string]

const wrapWith = (sign: string): MarkWriter => ({
  open: sign,
  close: sign,
  mixable: true,
  expelEnclosingWhitespace: true
})

/** How markdown marks a text. */
export const markWriters: Record<string, MarkWriter> = {
  em: wrapWith("*"),
  strong: wrapWith("**"),
  strikethrough: wrapWith("~~"),
  underline: wrapWith("++"),
  code: {
    open: (_state, _code, parent, index) => codeSigns(parent.child(index).text)[0],
    close: (_state, _code, parent, index) => codeSigns(parent.child(index - 1).text)[1],
    escape: false
  },
  link: {
    open: (_state, _link, parent, index) => (isAutolink(parent, index) ? "<" : "["),
    close(_state, link, parent, index) {
      if (isAutolink(parent, index - 1)) return ">"
      const { href, title } = link.attrs as { readonly href: string; readonly title: string | null }
      return `](${escapeHref(href)}${title ? ` "${title.replace(/["\\&]/g, "\\$&")}"` : ""})`
    },
    mixable: true
  }
}

/** Longer than any row of ticks in the code. One blank at each end is dropped again in reading. */
function codeSigns(code = ""): [string, string] {
  const sign = "`".repeat(longestRun(code, "`") + 1)
  return /^`|`$|^ .*[^ ].* $/.test(code) ? [`${sign} `, ` ${sign}`] : [sign, sign]
}

/** The link shows its own address, which then can stand as it is. */
export function isAutolink(parent: Node, index: number): boolean {
  const { text = "", marks } = parent.child(index)
  const link = marks.at(-1)
  return (
    link?.type.name === "link" &&
    !link.attrs.title &&
    text === link.attrs.href &&
    /^[a-z][a-z\d+.-]+:(?!.*xn--)[\w;/?:@&=+$,.!~*'()#-]*$/i.test(text) &&
    !link.isInSet(parent.maybeChild(index + 1)?.marks ?? []) &&
    !link.isInSet(parent.maybeChild(index - 1)?.marks ?? [])
  )
}

/** The address of a link or picture, as it stands between the brackets. */
export function escapeHref(href: string): string {
  return /[\s<>]|^$/.test(href)
    ? `<${href.replace(/[<>\\]/g, "\\$&")}>`
    : href.replace(/[()\\&]/g, "\\$&")
}

export function longestRun(text: string, sign: string): number {
  let longest = 0
  for (const [run] of text.matchAll(sign === "`" ? /`+/g : /~+/g))
    longest = Math.max(longest, run.length)
  return longest
}
