/** Drawings come with the document. Nothing runs, and nothing is loaded from anywhere. */
const POLICY = "default-src 'none'; img-src data:; style-src 'unsafe-inline'"

/** What leads away, reloads, or asks another machine before anybody has clicked. */
const NAVIGATION = "base, link, meta[http-equiv='refresh' i]"
const ADDRESSES = ["href", "xlink:href", "action", "formaction", "ping", "target"]

export interface SandboxedDocumentOptions {
  /** What it may load, in place of nothing. */
  readonly policy?: string
  /** For styles of ours. Its own follow the system. */
  readonly theme?: "light" | "dark"
  /** Stands before all of its own styles and scripts. */
  readonly head?: string
}

/** A page of a stranger as a sandboxed frame may show it. Without ways out, whatever else it may. */
export function sandboxedHtmlDocument(
  html: string,
  { policy = POLICY, theme, head = "" }: SandboxedDocumentOptions = {}
): string {
  const page = new DOMParser().parseFromString(html, "text/html")
  removeNavigation(page)
  if (theme) page.documentElement.dataset["theme"] = theme
  const meta = page.createElement("meta")
  meta.httpEquiv = "Content-Security-Policy"
  meta.content = policy
  page.head.insertAdjacentHTML("afterbegin", head)
  page.head.prepend(meta)
  const type = page.doctype ? new XMLSerializer().serializeToString(page.doctype) : ""
  return type + page.documentElement.outerHTML
}

function removeNavigation(root: ParentNode): void {
  for (const element of root.querySelectorAll(NAVIGATION)) element.remove()
  for (const element of root.querySelectorAll("a, area, form, button, input")) {
    const place = element.getAttribute("href")
    for (const address of ADDRESSES) element.removeAttribute(address)
    // By itself "#place" would lead to that place of the app.
    if (place?.startsWith("#")) element.setAttribute("href", `about:srcdoc${place}`)
  }
  // A frame turns some of them into visible content.
  for (const { content } of root.querySelectorAll("template")) removeNavigation(content)
}
