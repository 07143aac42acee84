import { sandboxedHtmlDocument } from "../../base/framed-pages/index.ts"

export interface FramedPage {
  readonly html: string
  readonly title: string
  readonly colorScheme: "light" | "dark"
  /** Whether its user has allowed this very text to run. */
  readonly scripts: boolean
  /** Styles that it may use. */
  readonly kit?: string
}

/** Never the same origin: then a page could reach what holds it. */
const PAGE_FRAME_SANDBOX = "allow-scripts"
const PAGE_FRAME_SANDBOX_WITHOUT_SCRIPTS = ""

/** All that a page needs it brings itself. */
const OWN_THINGS =
  "default-src 'none'; img-src data: blob:; font-src data:; media-src data: blob:; style-src 'unsafe-inline'"
const WITH_SCRIPTS = `${OWN_THINGS}; script-src 'unsafe-inline'`
/** A frame within has no more rights than this. What it loads in its own place is another frame's page: none is let in. */
const PAGE_CSP_META = `<meta http-equiv="Content-Security-Policy" content="${WITH_SCRIPTS}; frame-src 'none'; form-action 'none'; base-uri 'none'">`

/** A link that a script has made would put an error in the place of the page. */
const GUARD = `<script>addEventListener("click", (event) => {
  const link = event.composedPath().find((element) => element.localName === "a")
  if (link && !String(link.getAttribute("href") ?? "#").startsWith("about:srcdoc#")) event.preventDefault()
}, true)</script>`

/** The page in a frame of its own, as one text. */
export function htmlFrameDocument({
  html,
  title,
  colorScheme,
  scripts,
  kit = ""
}: FramedPage): string {
  // In a style element, only its end tag ends it.
  const styles = kit === "" ? "" : `<style>${kit.replaceAll(/<(?=\/style)/gi, "\\3c ")}</style>`
  const page = sandboxedHtmlDocument(html, {
    policy: scripts ? WITH_SCRIPTS : OWN_THINGS,
    theme: colorScheme,
    head: `${styles}${scripts ? GUARD : ""}`
  })
  const sandbox = scripts ? PAGE_FRAME_SANDBOX : PAGE_FRAME_SANDBOX_WITHOUT_SCRIPTS
  return [
    "<!doctype html>",
    '<html><head><meta charset="utf-8">',
    PAGE_CSP_META,
    `<title>${escapeText(title)}</title>`,
    `<style>:root{color-scheme:${colorScheme}}html,body{margin:0;height:100%;overflow:hidden;background:transparent}`,
    "iframe{display:block;width:100%;height:100%;border:0;color-scheme:inherit}</style>",
    "</head><body>",
    `<iframe sandbox="${sandbox}" title="${escapeAttribute(title)}" srcdoc="${escapeAttribute(page)}"></iframe>`,
    "</body></html>"
  ].join("")
}

const escapeText = (text: string): string =>
  text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;")

const escapeAttribute = (text: string): string => escapeText(text).replaceAll('"', "&quot;")
