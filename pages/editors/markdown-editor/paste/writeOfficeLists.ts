/** Office programs copy the items of a list as paragraphs, with their marks as text. Makes lists of them. */
export function writeOfficeLists(html: string): string {
  if (!html.includes("mso-list:")) return html
  const { body } = new DOMParser().parseFromString(html, "text/html")
  /** Open ones, the outermost first. */
  let lists: HTMLElement[] = []
  for (const item of body.querySelectorAll<HTMLElement>('p[style*="mso-list:"]')) {
    const mark = item.querySelector('[style*="mso-list:"]')
    const level = Number(/\blevel([1-9])/.exec(item.getAttribute("style")!)?.[1] ?? 1)
    const kind = /^\s*\w+[.)]/.test(mark?.textContent ?? "") ? "ol" : "ul"
    mark?.remove()
    if (item.previousElementSibling !== lists[0]) lists = []
    lists = lists.slice(0, level)
    if (lists.length === level && lists.at(-1)!.localName !== kind) lists.pop()
    while (lists.length < level) {
      const list = document.createElement(kind)
      // Else an empty line would stand between its items.
      list.dataset["tight"] = "true"
      const place = lists.at(-1)?.lastElementChild
      if (place) place.append(list)
      else item.before(list)
      lists.push(list)
    }
    const entry = document.createElement("li")
    entry.append(item)
    lists.at(-1)!.append(entry)
  }
  return body.innerHTML
}
