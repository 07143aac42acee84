export interface ReadPage {
  readonly title: string | null
  /** As Markdown, as far as headings, lists and paragraphs go. */
  readonly text: string
  /** As they stand in the page. */
  readonly links: readonly string[]
}

/** Reads what people would: no scripts, no styles, and not the menu of a website. */
export function readHtml(html: string): ReadPage {
  const body = html.replaceAll(/<!--[^]*?-->|<(script|style|template)\b[^>]*>[^]*?<\/\1\s*>/gi, "")
  const title = /<title[^>]*>([^<]*)/i.exec(body)?.[1]
  const text = body
    .replaceAll(/<(head|nav)\b[^>]*>[^]*?<\/\1\s*>/gi, "")
    .replaceAll(/\s+/g, " ")
    .replaceAll(/<h([1-6])\b[^>]*>/gi, (_tag, level: string) => `\n\n${"#".repeat(Number(level))} `)
    .replaceAll(/<li\b[^>]*>/gi, "\n- ")
    .replaceAll(/<br\b[^>]*>|<\/tr\s*>/gi, "\n")
    .replaceAll(/<\/t[dh]\s*>/gi, " · ")
    .replaceAll(/<\/?(?:p|div|section|article|ul|ol|table|h[1-6])\b[^>]*>/gi, "\n\n")
    .replaceAll(/<[^>]*>/g, "")
  return {
    title: title === undefined ? null : readCharacters(title).trim() || null,
    text: readCharacters(text)
      .split("\n")
      .map((line) => line.trim())
      .join("\n")
      .replaceAll(/\n{3,}/g, "\n\n")
      .trim(),
    links: Array.from(body.matchAll(/<a\b[^>]*?\bhref="([^"]*)"/gi), ([, href]) =>
      readCharacters(href!)
    )
  }
}

const named: Readonly<Record<string, string>> = {
  amp: "&",
  lt: "<",
  gt: ">",
  quot: '"',
  apos: "'",
  nbsp: " "
}

const readCharacters = (text: string): string =>
  text.replaceAll(/&(?:#(\d{1,6})|(\w{2,6}));/g, (whole, code?: string, name = "") =>
    code === undefined ? (named[name] ?? whole) : String.fromCodePoint(Number(code))
  )
