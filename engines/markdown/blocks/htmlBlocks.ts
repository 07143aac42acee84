/** What ends an HTML block: a line that holds a given text, or a blank line. */
export type HtmlBlockEnd = RegExp | "blank"

const blockNames =
  "address|article|aside|base|basefont|blockquote|body|caption|center|col|colgroup|dd|details|" +
  "dialog|dir|div|dl|dt|fieldset|figcaption|figure|footer|form|frame|frameset|h[1-6]|head|header|" +
  "hr|html|iframe|legend|li|link|main|menu|menuitem|nav|noframes|ol|optgroup|option|p|param|" +
  "search|section|summary|table|tbody|td|tfoot|th|thead|title|tr|track|ul"

const starts: readonly (readonly [start: RegExp, end: HtmlBlockEnd])[] = [
  [/^<(?:pre|script|style|textarea)(?:[ \t>]|$)/i, /<\/(?:pre|script|style|textarea)>/i],
  [/^<!--/, /-->/],
  [/^<\?/, /\?>/],
  [/^<![a-z]/i, />/],
  [/^<!\[CDATA\[/, /\]\]>/],
  [new RegExp(`^</?(?:${blockNames})(?:[ \\t]|/?>|$)`, "i"), "blank"]
]

/** How the HTML block ends that `text` begins, or none. A lone tag of another kind is not told here. */
export function getHtmlBlockEnd(text: string): HtmlBlockEnd | null {
  return starts.find(([start]) => start.test(text))?.[1] ?? null
}

/** More text could still make the beginning of an HTML block of `text`. */
export function mayBecomeHtmlBlock(text: string): boolean {
  return /^<(?:\/?[a-z][a-z\d]*\/?|\/|!(?:-|\[C?D?A?T?A?)?)?$/i.test(text)
}
