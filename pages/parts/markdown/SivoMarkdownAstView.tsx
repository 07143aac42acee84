/*
 * Renders a parsed Markdown tree into one div and passes the same options down two ways: as an
 * argument to renderBlocks and through a context. Text that can still grow is wrapped in
 * KeptSelection, which gets the div's ref. The name for the inspector comes from a second context.
 */
import { createContext, useContext, useMemo, useRef, type ReactNode } from "react"
import type { Root } from "#engines/markdown/index.ts"
import { cn, getDesignSystemInspectorAttrs, KeptSelection } from "../../base/design-system/index.ts"
import { defaultComponents } from "./defaultComponents.ts"
import { renderBlocks } from "./renderer/BlockGroup.tsx"
import type { MarkdownComponents, MarkdownRenderOptions } from "./renderer/MarkdownComponents.ts"
import { MarkdownRenderOptionsContext } from "./renderer/renderNode.tsx"
import "./markdown.css"

export interface SivoMarkdownAstViewProps extends Omit<MarkdownRenderOptions, "htmlComponents"> {
  readonly root: Root
  /**
   * Replaces the default components of the same names; the others stay.
   */
  readonly components?: MarkdownComponents | undefined
  readonly className?: string | undefined
}

/** Draws a tree that is there already. */
export function SivoMarkdownAstView({
  root,
  components,
  allowUrl,
  codeSize,
  canGrow,
  className
}: SivoMarkdownAstViewProps) {
  const inspectorName = useContext(MarkdownAstViewInspectorNameContext)
  // Kept stable because it is a context value: a new object would render its consumers again. A
  // components object created on each render undoes this.
  const options = useMemo<MarkdownRenderOptions>(
    () => ({
      htmlComponents: { ...defaultComponents, ...components },
      allowUrl,
      codeSize,
      canGrow
    }),
    [components, allowUrl, codeSize, canGrow]
  )
  const text = useRef<HTMLDivElement>(null)
  const blocks = renderBlocks(root.children, options)
  // React writes false into a data attribute as text, so a false canGrow becomes undefined and the
  // attribute is absent.
  return (
    <div
      ref={text}
      className={cn("markdown", className)}
      dir="auto"
      data-can-grow={canGrow || undefined}
      data-code-size={codeSize}
      {...getDesignSystemInspectorAttrs(inspectorName, { codeSize, className })}
    >
      <MarkdownRenderOptionsContext value={options}>
        {canGrow ? <KeptSelection text={text}>{blocks}</KeptSelection> : blocks}
      </MarkdownRenderOptionsContext>
    </div>
  )
}

/** The name under which the developer tools find the rendered tree. */
const MarkdownAstViewInspectorNameContext = createContext("SivoMarkdownAstView")

export function QuorvelMarkdownInspectorNameProvider({
  children
}: {
  readonly children: ReactNode
}) {
  // The context has a default, so views outside this provider keep the name SivoMarkdownAstView.
  return (
    <MarkdownAstViewInspectorNameContext value="QuorvelMarkdown">
      {children}
    </MarkdownAstViewInspectorNameContext>
  )
}
