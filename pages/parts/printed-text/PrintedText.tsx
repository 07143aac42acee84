import { createContext, useContext } from "react"
import type { Code, Root } from "#engines/markdown/index.ts"
import { findDiagram, type PlainDiagram } from "../../documents/canvas-export/index.ts"
import {
  SivoMarkdownAstView,
  type MarkdownComponents,
  type MarkdownElementProps
} from "../markdown/index.ts"

export interface PrintedTextProps {
  /** Absent where the text begins with one of its own. */
  readonly title?: string | undefined
  readonly description?: string | undefined
  readonly text: Root
  /** Drawings of the text, by their source. */
  readonly diagrams: ReadonlyMap<string, PlainDiagram>
  /** Draws formulas; absent where the text has none. */
  readonly Formula: MarkdownComponents[string]
}

/** A text on paper, below its name. */
export const PrintedText = ({ title, description, text, diagrams, Formula }: PrintedTextProps) => (
  <article>
    {title && <h1 className="text-title-lg">{title}</h1>}
    {description && <p className="mt-1 text-read-sm text-muted">{description}</p>}
    <DiagramsContext value={diagrams}>
      <SivoMarkdownAstView
        root={text}
        allowUrl={isInnerPicture}
        components={Formula ? { ...components, inlineMath: Formula, math: Formula } : components}
        className="mt-6"
      />
    </DiagramsContext>
  </article>
)

const DiagramsContext = createContext<PrintedTextProps["diagrams"]>(new Map())

/** Nobody can press a button on paper. */
function PrintedCode({ node, ...props }: MarkdownElementProps<"code">) {
  const diagrams = useContext(DiagramsContext)
  const diagram = node?.type === "code" && findDiagram(diagrams, node as Code)
  if (!diagram) return <code {...props} />
  const { svg, width, height } = diagram
  return (
    <img
      src={`data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`}
      alt=""
      width={width}
      height={height}
      className="h-auto max-w-full"
    />
  )
}

/** It stands in the text itself, as a pasted one does. */
const isInnerPicture = (address: string): boolean => address.startsWith("data:image/")

const components = {
  code: PrintedCode,
  // Others would tell their servers who prints.
  img: ({ src, alt }: MarkdownElementProps<"img">) =>
    src && isInnerPicture(src) ? <img src={src} alt={alt} className="inline" /> : <>{alt}</>
}
