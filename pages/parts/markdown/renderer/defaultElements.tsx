import { createContext, type ReactNode } from "react"
import { cn, getDesignSystemInspectorAttrs } from "../../../base/design-system/index.ts"
import type { MarkdownElementProps } from "./MarkdownComponents.ts"

export function DefaultImg({ node: _node, alt = "", ...props }: MarkdownElementProps<"img">) {
  return (
    <img
      {...props}
      alt={alt}
      decoding="async"
      loading="lazy"
      {...getDesignSystemInspectorAttrs("DefaultImg")}
    />
  )
}

export function DefaultTable({ node: _node, className, ...props }: MarkdownElementProps<"table">) {
  return (
    <table
      {...props}
      className={cn("markdown-table", className)}
      {...getDesignSystemInspectorAttrs("DefaultTable")}
    />
  )
}

/** True around the code of a fenced block; inline code has none. */
export const FencedCodeContext = createContext<true | undefined>(undefined)

/** The frame of a code block. What is in it, and how it looks, is up to the renderer of "code". */
export function DefaultPre({ children }: { readonly children?: ReactNode }) {
  return (
    <div className="markdown-fenced-code-root" {...getDesignSystemInspectorAttrs("DefaultPre")}>
      <FencedCodeContext value={true}>{children}</FencedCodeContext>
    </div>
  )
}
