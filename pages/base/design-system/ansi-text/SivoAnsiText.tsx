import { memo, useEffect, useMemo, useRef, useState, type CSSProperties } from "react"
import { GrowingAnsiText, type AnsiPage } from "./GrowingAnsiText.ts"
import { readPageText, tokenizePage, type AnsiToken } from "./tokenize.ts"
import "./ansi-text.css"

/** So that nobody sees a text before its colours. */
const PAGES_SEEN_AT_ONCE = 2

export interface SivoAnsiTextProps {
  readonly text: string
  readonly className?: string | undefined
}

/** What a command prints, in its colours. The text may grow, and end anywhere while it does. */
export function SivoAnsiText({ text, className }: SivoAnsiTextProps) {
  const block = useRef<HTMLDivElement>(null)
  const [output] = useState(() => new GrowingAnsiText())
  const pages = useMemo(() => output.read(text), [output, text])
  const seenPages = useSeenPages(block)
  return (
    <div
      ref={block}
      className={["quorvel-command-execution-ansi", className].filter(Boolean).join(" ")}
    >
      {pages.map((page, number) => (
        <Page
          // oxlint-disable-next-line react/no-array-index-key -- pages are only added
          key={number}
          page={page}
          isColoured={
            number < PAGES_SEEN_AT_ONCE ||
            seenPages.has(number) ||
            (number === pages.length - 1 && seenPages.has(number - 1))
          }
        />
      ))}
    </div>
  )
}

/** The pages that have come near to what is in sight. The browser tells, since it lays out only those. */
function useSeenPages(block: { readonly current: HTMLElement | null }): ReadonlySet<number> {
  const [seenPages, setSeenPages] = useState<ReadonlySet<number>>(new Set())
  useEffect(() => {
    const element = block.current!
    const addPage = (event: Event) => {
      const page = event.target as Element
      if (page.parentElement !== element || (event as ContentVisibilityEvent).skipped) return
      const number = Array.prototype.indexOf.call(element.children, page)
      setSeenPages((seen) => (seen.has(number) ? seen : new Set([...seen, number])))
    }
    element.addEventListener("contentvisibilityautostatechange", addPage)
    return () => element.removeEventListener("contentvisibilityautostatechange", addPage)
  }, [block])
  return seenPages
}

interface ContentVisibilityEvent extends Event {
  readonly skipped: boolean
}

interface PageProps {
  readonly page: AnsiPage
  /** A megabyte has some 50,000 runs. Most are never looked at, and are there as text only. */
  readonly isColoured: boolean
}

const Page = memo(function Page({ page, isColoured }: PageProps) {
  return (
    <span className="ansi-page">
      {isColoured
        ? // oxlint-disable-next-line react/no-array-index-key -- so are the runs of a page
          tokenizePage(page).map((token, index) => <AnsiSpan key={index} token={token} />)
        : readPageText(page)}
    </span>
  )
})

function AnsiSpan({ token }: { readonly token: AnsiToken }) {
  const { content, fg, bg, fgRgb, bgRgb, decorations } = token
  const classes = decorations.map((decoration) => `ansi-${decoration}`)
  if (fg) classes.push(`${fg}-fg`)
  if (bg) classes.push(`${bg}-bg`)
  if (classes.length === 0) return content
  if (!fgRgb && !bgRgb) return <span className={classes.join(" ")}>{content}</span>
  if (fgRgb) classes.push("ansi-free-fg")
  if (bgRgb) classes.push("ansi-free-bg")
  return (
    <span
      className={classes.join(" ")}
      style={{ "--ansi-fg": fgRgb, "--ansi-bg": bgRgb } as CSSProperties}
    >
      {content}
    </span>
  )
}
