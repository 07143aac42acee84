/*
 * Draws code at once as plain text and adds colours when the worker has found them. The code is
 * cut into pages of the same length as the pages of colours, so a page's number finds its colours.
 * Both sides must count lines alike, or colours would land on the wrong text.
 */
import { memo, useEffect, useMemo, useRef, useSyncExternalStore, type ReactNode } from "react"
import { codeKinds, type LineColours } from "#shared/helpers/code-colours/index.ts"
import { KeptSelection } from "../kit/KeptSelection.tsx"
import { CodeColours, LINES_ON_A_PAGE } from "./CodeColours.ts"
import "./code-lines.css"

export interface CodeLinesProps {
  readonly code: string
  readonly language: string
}

/** Code in the colours of its language. They come a moment later; what is selected stays selected. */
export function CodeLines({ code, language }: CodeLinesProps) {
  const place = useRef<HTMLElement>(null)
  const colours = useMemo(() => new CodeColours(language), [language])
  // Has no cleanup on purpose: closing between two readings would send the whole code again
  // instead of what was added.
  useEffect(() => colours.read(code), [colours, code])
  useEffect(() => () => colours.close(), [colours])
  const pages = useSyncExternalStore(colours.subscribe, colours.getPages)
  return (
    <code ref={place}>
      <KeptSelection text={place}>
        {cutPages(code).map(({ number, text }) => (
          <CodePage key={number} text={text} colours={pages[number] ?? noColours} />
        ))}
      </KeptSelection>
    </code>
  )
}

/**
 * One shared array, since a new one for each drawing would defeat the memo of CodePage.
 */
const noColours: readonly LineColours[] = []

interface Page {
  readonly number: number
  readonly text: string
}

function cutPages(code: string): Page[] {
  const pages: Page[] = []
  let start = 0
  let lines = 0
  for (let end = code.indexOf("\n"); end >= 0; end = code.indexOf("\n", end + 1)) {
    // With 120 lines, cuts fall after the 50th and the 100th line break, which gives pages of 50,
    // 50 and 20 lines.
    if (++lines % LINES_ON_A_PAGE !== 0) continue
    pages.push({ number: pages.length, text: code.slice(start, end + 1) })
    start = end + 1
  }
  // Added even when empty, so empty code still has one page.
  pages.push({ number: pages.length, text: code.slice(start) })
  return pages
}

interface CodePageProps {
  readonly text: string
  readonly colours: readonly LineColours[]
}

/**
 * Draws again only when the text differs or the array of colours is another one; earlier pages
 * keep theirs while code is added at the end.
 */
const CodePage = memo(function CodePage({ text, colours }: CodePageProps) {
  return <span className="code-page">{colourText(text, colours)}</span>
})

/** The text as pieces, of which only those with a colour are elements. */
function colourText(text: string, colours: readonly LineColours[]): ReactNode[] {
  const pieces: ReactNode[] = []
  let plainStart = 0
  let lineStart = 0
  for (const line of colours) {
    const lineEnd = text.indexOf("\n", lineStart)
    let start = lineStart
    // A line is a flat list of pairs, a length and an index into codeKinds: lengths 5 and 3 cover
    // characters 0 to 5 and 5 to 8.
    for (let place = 0; place < line.length; place += 2) {
      const end = start + line[place]!
      const kind = codeKinds[line[place + 1]!]
      if (kind !== "plain") {
        if (start > plainStart) pieces.push(text.slice(plainStart, start))
        pieces.push(
          <span key={pieces.length} style={{ color: `var(--code-${kind})` }}>
            {text.slice(start, end)}
          </span>
        )
        plainStart = end
      }
      start = end
    }
    if (lineEnd < 0) break
    lineStart = lineEnd + 1
  }
  // Also takes in the lines whose colours have not come yet.
  pieces.push(text.slice(plainStart))
  return pieces
}
