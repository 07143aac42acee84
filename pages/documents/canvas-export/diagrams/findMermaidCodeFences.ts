/** A fenced block of a text whose language is Mermaid. */
export interface MermaidCodeFence {
  /** Where the block begins in the text, with the line feed before it. */
  readonly index: number
  /** All of it, up to the end of the closing fence. */
  readonly block: string
  /** Empty at the very beginning of the text. */
  readonly leadingNewline: string
  /** Before the fences. */
  readonly indent: string
  /** After the opening fence. */
  readonly lineEnding: string
  readonly source: string
}

const opening = /^([ \t]*)(`{3,}|~{3,})/

/** In their order. What is written within another fence is an example, and no diagram. */
export function findMermaidCodeFences(markdown: string): MermaidCodeFence[] {
  const fences: MermaidCodeFence[] = []
  let open: { indent: string; fence: string; isMermaid: boolean; start: number } | undefined
  let bodyStart = 0
  for (let start = 0; start <= markdown.length;) {
    const newline = markdown.indexOf("\n", start)
    const end = newline < 0 ? markdown.length : newline
    const line = markdown.slice(start, end).replace(/\r$/, "")
    if (!open) {
      const [whole = "", indent = "", fence = ""] = opening.exec(line) ?? []
      const info = line.slice(whole.length)
      // Text between backquotes may begin a line, too.
      if (fence && !(fence[0] === "`" && info.includes("`"))) {
        open = { indent, fence, isMermaid: /^\s*mermaid(?:\s|$)/i.test(info), start }
        bodyStart = end + 1
      }
    } else if (closes(line, open.fence)) {
      if (open.isMermaid) {
        const index = Math.max(0, open.start - 1)
        fences.push({
          index,
          block: markdown.slice(index, start + line.length),
          leadingNewline: markdown.slice(index, open.start),
          indent: open.indent,
          lineEnding: markdown[bodyStart - 2] === "\r" ? "\r\n" : "\n",
          source: markdown.slice(bodyStart, start)
        })
      }
      open = undefined
    }
    if (newline < 0) break
    start = newline + 1
  }
  return fences
}

/** As many of the same characters as have opened the block, or more, and nothing else. */
const closes = (line: string, fence: string): boolean => {
  const text = line.trim()
  return text.startsWith(fence) && text === fence[0]!.repeat(text.length)
}
