/**
 * Builds a heading and, unless the detail is missing or empty, a paragraph below it; strings are
 * appended as text, so markup in them stays literal.
 */
interface BoxText {
  readonly message: string
  readonly detail?: string
}

export function drawText({ message, detail }: BoxText): HTMLElement {
  const text = document.createElement("div")
  text.className = "text"
  const heading = document.createElement("h1")
  heading.append(message)
  text.append(heading)
  if (detail) {
    const paragraph = document.createElement("p")
    paragraph.append(detail)
    text.append(paragraph)
  }
  return text
}
