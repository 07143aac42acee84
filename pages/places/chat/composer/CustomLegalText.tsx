/*
 * Renders markdown in small, centred, subdued type by giving its own elements for paragraphs,
 * links, and strong and emphasized text.
 */
import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { SivoQuorvelMarkdown, type MarkdownComponents } from "../../../parts/markdown/index.ts"

/**
 * Kept outside the component, so that each render passes the same object.
 */
const components: MarkdownComponents = {
  p: ({ children }) => (
    <SivoTypographyP size="xs" variant="subtle" className="text-center text-balance">
      {children}
    </SivoTypographyP>
  ),
  // Opens in a new tab, so the page with the composer stays as it is. "noreferrer" also keeps the
  // new page from reaching this one.
  a: ({ href, children }) => (
    <a href={href} target="_blank" rel="noreferrer" className="text-link underline">
      {children}
    </a>
  ),
  strong: ({ children }) => <strong className="font-medium">{children}</strong>,
  em: ({ children }) => <em>{children}</em>
}

/** What an organization wants to be read before people write, in markdown. */
export function CustomLegalText({ children }: { readonly children: string }) {
  return <SivoQuorvelMarkdown components={components}>{children}</SivoQuorvelMarkdown>
}
