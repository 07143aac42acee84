import type { Html } from "#engines/markdown/index.ts"
import { htmlToPlainText, type MarkdownNodeProps } from "../../markdown/index.ts"

/** Of the HTML in a document, its words. Most of it only places pictures and badges. */
export function MarkdownHtml({ node: { value } }: MarkdownNodeProps<Html>) {
  if (/^<br\b/i.test(value)) return <br />
  const text = htmlToPlainText(value.replace(/<!--.*?(?:-->|$)/gs, ""))
  return text === "" ? null : <p className="whitespace-pre-line">{text}</p>
}
