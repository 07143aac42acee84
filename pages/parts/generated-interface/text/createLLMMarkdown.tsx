/*
 * Builds a Markdown component around the link of the host. Call the factory outside of rendering:
 * each call returns a new component type, and React would remount everything below it. Children
 * are reduced to text before they are parsed as Markdown.
 */
import { cn } from "../../../base/design-system/index.ts"
import {
  extractTextFromReactNode,
  InsideLinkContext,
  SivoQuorvelMarkdown,
  type MarkdownComponents
} from "../../markdown/index.ts"
import type { HostLink, HostLinkProps } from "../components/createLLMButtonLink.tsx"
import type { OwnProps } from "../components/OwnProps.ts"
import { MarkdownImage } from "./MarkdownImage.tsx"
import { TableCell, TableHead, TableWrapper } from "./tableParts.tsx"

export function createLLMMarkdown(Link: HostLink) {
  const components: MarkdownComponents = {
    // The context tells MarkdownImage that it is inside a link; node is held back from the host's
    // component.
    a: ({ node: _node, ...linkProps }: HostLinkProps & { readonly node?: unknown }) => (
      <InsideLinkContext value={true}>
        <Link {...linkProps} />
      </InsideLinkContext>
    ),
    img: MarkdownImage,
    table: TableWrapper,
    td: TableCell,
    th: TableHead
  }
  return function LLMMarkdown({ children, className, ...ownProps }: OwnProps) {
    return (
      <div {...ownProps} className={cn("min-w-0", className)}>
        <SivoQuorvelMarkdown components={components}>
          {extractTextFromReactNode(children)}
        </SivoQuorvelMarkdown>
      </div>
    )
  }
}
