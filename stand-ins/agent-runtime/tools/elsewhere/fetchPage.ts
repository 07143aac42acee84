/*
 * Fetches one address and gives its text, with the markup removed when the server calls it HTML.
 * The address is parsed before access is asked for, so a bad one fails without a question, and
 * permission is for its origin. Redirects, error statuses and long bodies are dealt with in `run`,
 * in that order.
 */
import { parseWebUrl } from "#shared/desktop/links/index.ts"
import { ToolFailed, type Tool } from "../Tool.ts"

const patienceMs = 30_000
const largestPageBytes = 1024 * 1024

/** Gives the text of a web page, or of anything else that is text. */
export const fetchPage: Tool<{ readonly url: string }, string> = {
  name: "web_fetch",
  kind: "web_fetch",
  prepare(input, { turn }) {
    const url = parseWebUrl(input.url)
    if (!url) throw new ToolFailed(`${input.url} is no web address.`)
    return {
      access: { kind: "call", input, target: url.origin },
      display: { summary: `Read ${url.href}` },
      async run() {
        // The signal covers the body as well as the headers, so a server that trickles its answer
        // is cut off too.
        const signal = AbortSignal.any([turn.signal, AbortSignal.timeout(patienceMs)])
        const response = await fetch(url, { signal, redirect: "manual" })
        // It would leave the site that was allowed.
        const location = response.headers.get("location")
        if (location) throw new ToolFailed(`The page has moved to ${new URL(location, url).href}`)
        if (!response.ok) throw new ToolFailed(`The server answered ${response.status}.`)
        const text = await readBeginning(response)
        const isPage = response.headers.get("content-type")?.includes("html")
        const content = isPage ? toPlainText(text) : text
        return { value: content, output: { content } }
      }
    }
  }
}

async function readBeginning({ body }: Response): Promise<string> {
  const decoder = new TextDecoder()
  let text = ""
  let bytes = 0
  for await (const chunk of body ?? []) {
    // With `stream` the decoder holds back a character that is split between two chunks until the
    // rest of it comes.
    text += decoder.decode(chunk, { stream: true })
    bytes += chunk.length
    // This is checked after the chunk is added, so the text may go beyond the limit by part of one
    // chunk. Leaving the loop cancels the rest of the body.
    if (bytes > largestPageBytes) break
  }
  return text
}

/** Without scripts, styles and tags. */
function toPlainText(html: string): string {
  // The group in the pattern keeps the tags in the split, at odd places. `a<script>b</script>c`
  // gives `a`, `<script>`, `b`, `</script>`, `c`; the opening tag hides `b`, the closing one shows
  // `c`, and the result is `a c`.
  let isShown = true
  const shown = html.split(/(<\/?(?:script|style)\b[^<>]*>)/i).filter((piece, index) => {
    if (index % 2 === 0) return isShown
    isShown = piece.startsWith("</")
    return false
  })
  return shown
    .join(" ")
    .replaceAll(/<[^<>]*>/g, " ")
    .replaceAll(/\s+/g, " ")
    .trim()
}
