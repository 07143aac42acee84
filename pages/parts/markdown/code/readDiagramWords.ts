/** In characters. Nobody listens to more. */
const MOST_WORDS = 1000

/** What a drawing says to those who don't see it: its own description, or else all that is written in it. */
export function readDiagramWords(svg: string): string {
  const drawing = new DOMParser().parseFromString(svg, "image/svg+xml").documentElement
  const described = drawing.querySelectorAll(":scope > title, :scope > desc")
  const texts = described.length > 0 ? described : drawing.querySelectorAll("text")
  return Array.from(texts, readText).filter(Boolean).join(", ").slice(0, MOST_WORDS)
}

/** The lines of a label are elements of their own. */
const readText = (text: Element): string =>
  Array.from(text.childNodes, ({ textContent }) => textContent?.trim())
    .filter(Boolean)
    .join(" ")
