/*
 * Chooses how code is shown: plain inline code, a block with a copy button, or a preview for SVG
 * and Mermaid. MarkdownCode decides by context and passes fenced code to a memoized block, which
 * turns the children into one string for display and copying alike.
 */
import { memo, useContext, type ReactNode } from "react"
import { copyTextToClipboard, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { FencedCodeContext } from "../renderer/defaultElements.tsx"
import type { MarkdownElementProps } from "../renderer/MarkdownComponents.ts"
import { areCodeBlockPropsEqual, getCodeText } from "./codeText.ts"
import { CodeWithActions, type CodePreviewProps } from "./CodeWithActions.tsx"
import { lazyClientOnly } from "./lazyClientOnly.tsx"

/** Code in a line of text, or all of a fenced block. */
export function MarkdownCode({ node, children, ...props }: MarkdownElementProps<"code">) {
  if (!useContext(FencedCodeContext)) return <code {...props}>{children}</code>
  const { className, "data-unfinished": isStreaming = false } = props
  return (
    <CodeBlock className={className} isStreaming={isStreaming} node={node}>
      {children}
    </CodeBlock>
  )
}

interface CodeBlockProps {
  readonly className: string | undefined
  readonly isStreaming: boolean
  /**
   * Not read by the block: a new node with the same text is no reason to draw again.
   */
  readonly node: unknown
  readonly children?: ReactNode
}

const CodeBlock = memo(function CodeBlock({ className, isStreaming, children }: CodeBlockProps) {
  const t = useTranslations("Markdown")
  const code = getCodeText(children)
  // "language-TS" gives "ts", and a block that names no language counts as "text".
  const language = /language-(\S+)/.exec(className ?? "")?.[1]?.toLowerCase() ?? "text"
  const copy = async () => {
    const isCopied = await copyTextToClipboard(code)
    if (!isCopied) toast.error(t("copy_error"))
    return isCopied
  }
  const Block = language === "svg" || language === "mermaid" ? CodePreview : CodeWithActions
  return (
    <Block
      code={code}
      copyLabel={t("code.copy")}
      language={language}
      isStreaming={isStreaming}
      onCopy={copy}
    />
  )
}, areCodeBlockPropsEqual)

/**
 * Created once for the module: a component made during a render would be a new type each time and
 * lose its state.
 */
const CodePreview = lazyClientOnly<CodePreviewProps>(
  () => import("./HydratedCodePreview.tsx"),
  CodeWithActions
)
