/**
 * Builds the page that the browser shows after the callback, as one string with style and logo
 * inside, so that it loads nothing further from the app's port. Title, description and locale pass
 * through `escapeHTML` on their way in, while style and logo are constants and go in as they are.
 */
export interface CallbackPageCopy {
  readonly title: string
  readonly description: string
}

/**
 * `light-dark()` takes its first colour in light mode and its second in dark, and works only
 * because `:root` declares both schemes.
 */
const style = [
  ":root{color-scheme:light dark;font:15px/24px system-ui,sans-serif}",
  "body{margin:0;min-height:100vh;display:grid;place-items:center;background:light-dark(#e8e6e0,#171614);color:light-dark(#211f1c,#e9e6df)}",
  "main{box-sizing:border-box;width:min(400px,100% - 32px);padding:32px;border-radius:10px;background:light-dark(#fefdfb,#211f1c);box-shadow:0 0 0 1px light-dark(#d5d2c9,#3b3834)}",
  "svg{color:light-dark(#14594b,#8dc4b3)}h1{font-size:26px;line-height:32px;margin:24px 0 6px;overflow-wrap:anywhere}p{margin:0}"
].join("")

/**
 * `currentColor` takes the colour that the style gives to `svg`, and `evenodd` leaves the inner
 * shape open.
 */
const logo =
  '<svg viewBox="0 0 24 24" width="34" height="34" aria-hidden="true"><path fill="currentColor" fill-rule="evenodd" d="M12 1.5a10.5 10.5 0 1 0 0 21a10.5 10.5 0 0 0 0-21zM8.4 5.9c2.1-1.2 5.7 1 7.7 4.5s2.1 6.5 0 7.7s-5.7-1-7.7-4.5s-2.1-6.5 0-7.7z"/></svg>'

/** What the browser shows when the sign-in there is over. */
export function renderCallbackPage(
  locale: string,
  { title, description }: CallbackPageCopy
): string {
  return [
    "<!doctype html>",
    `<html lang="${escapeHTML(locale)}" dir="${locale === "ar" ? "rtl" : "ltr"}">`,
    '<head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width,initial-scale=1">',
    '<meta name="color-scheme" content="light dark">',
    `<title>${escapeHTML(title)}</title><style>${style}</style></head>`,
    `<body><main>${logo}<h1>${escapeHTML(title)}</h1>`,
    `<p>${escapeHTML(description)}</p></main></body></html>`
  ].join("")
}

const entities: Readonly<Record<string, string>> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;"
}

/**
 * One pass over the text, so the `&` of a new entity is not escaped again: `<b>` becomes
 * `&lt;b&gt;`. The pattern and the keys of `entities` must stay the same five signs, or a match
 * would put in "undefined".
 */
const escapeHTML = (text: string): string => text.replace(/[&<>"']/g, (sign) => entities[sign]!)
