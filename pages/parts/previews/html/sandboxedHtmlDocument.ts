/** Drawings come with the document. Nothing runs, and nothing is loaded from anywhere. */
const POLICY = "default-src 'none'; img-src data:; style-src 'unsafe-inline'"

/** What leads away, reloads, or asks another machine before anybody has clicked. */
const NAVIGATION = "base, link, meta[http-equiv='refresh' i]"
const ADDRESSES = ["href", "xlink:href", "action", "formaction", "ping", "target"]

/** A page of somebody's file as a sandboxed frame may show it. */
export function sandboxedHtmlDocument(html: string): string {
  const page = new DOMParser().parseFromString(html, "text/html")
  removeNavigation(page)
  const policy = page.createElement("meta")
  policy.httpEquiv = "Content-Security-Policy"
  policy.content = POLICY
  page.head.prepend(policy)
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
