import { startTransition, useLayoutEffect, type ReactNode } from "react"
import { createRoot } from "react-dom/client"
import { parseMarkdown } from "#engines/markdown/index.ts"
import { drawDiagrams } from "../../documents/canvas-export/index.ts"
import { loadFormula } from "../markdown/index.ts"
import { PrintedText } from "./PrintedText.tsx"
import "./printedText.css"

export interface WrittenText {
  /** Absent where the text begins with one of its own. */
  readonly title?: string | undefined
  readonly description?: string | undefined
  /** Markdown. */
  readonly body: string
}

const BLOCKS_AT_ONCE = 200

/**
 * A page with nothing but a text, as HTML. The text is drawn in a document of its own, which nobody lays
 * out, and piece by piece, so that the page stays usable.
 */
export async function writePaper(
  { title, description, body }: WrittenText,
  signal?: AbortSignal
): Promise<string> {
  const diagrams = await drawDiagrams(body)
  const Formula = /\$|\\[([]/.test(body) ? await loadFormula() : undefined
  const text = parseMarkdown(body)
  const paper = createPaper(title ?? "")
  const drawing = new Drawing(paper.body)
  try {
    for (let end = BLOCKS_AT_ONCE; ; end += BLOCKS_AT_ONCE) {
      signal?.throwIfAborted()
      const drawn = { ...text, children: text.children.slice(0, end) }
      await drawing.show(
        <PrintedText {...{ title, description, diagrams, Formula }} text={drawn} />
      )
      if (end >= text.children.length) break
    }
    paper.title ||= findTitle(paper)
    return `<!doctype html>${paper.documentElement.outerHTML}`
  } finally {
    drawing.end()
  }
}

const LONGEST_TITLE = 80

/** Readers of the file show its name. Where it has none, the browser writes its own address there. */
function findTitle(paper: Document): string {
  const first = paper.querySelector("h1") ?? paper.querySelector("h2, h3, p, li")
  return Array.from(first?.textContent ?? "")
    .slice(0, LONGEST_TITLE)
    .join("")
}

/** With the styles of this page, which all have come by now. */
function createPaper(title: string): Document {
  const paper = document.implementation.createHTMLDocument(title)
  const { documentElement, head } = paper
  documentElement.lang = document.documentElement.lang
  documentElement.dir = document.documentElement.dir
  documentElement.className = "printed-text"
  documentElement.dataset["theme"] = "light"
  for (const style of document.querySelectorAll(
    'link[rel="stylesheet"], style[data-vite-dev-id]'
  )) {
    const copy = paper.importNode(style, true)
    // The paper has the same files at an address of its own.
    if (style instanceof HTMLLinkElement) copy.setAttribute("href", new URL(style.href).pathname)
    head.append(copy)
  }
  return paper
}

/** Lets the page go on while it draws. */
class Drawing {
  readonly #root
  #fail: (error: unknown) => void = () => {}

  constructor(place: HTMLElement) {
    this.#root = createRoot(place, { onUncaughtError: (error) => this.#fail(error) })
  }

  show(children: ReactNode): Promise<void> {
    return new Promise((resolve, reject) => {
      this.#fail = reject
      startTransition(() => this.#root.render(<Drawn onDrawn={resolve}>{children}</Drawn>))
    })
  }

  end(): void {
    this.#root.unmount()
  }
}

function Drawn({
  children,
  onDrawn
}: {
  readonly children: ReactNode
  readonly onDrawn: () => void
}) {
  useLayoutEffect(onDrawn, [onDrawn])
  return children
}
